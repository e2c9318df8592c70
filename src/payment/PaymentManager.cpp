#include "payment/PaymentManager.h"
#include "app/popups/StorageAlert.h"
#include "app/services/AnalyticsManager.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "storage/FileIOExtension.h"

using ExtensionMethod::IsNullOrEmpty, ExtensionMethod::MD5;
using ServerStatics::Payment;

namespace {
PaymentService& Store()
{
    return PaymentService::Instance();
}

/// Only the service build buys the real product.
std::string DeployKey(const std::string& inProductId)
{
    return MrvBuildSettings::IsService()
               ? inProductId
               : inProductId + "." + Text::ToLower(MrvBuildSettings::REFINED_DEPLOY_LEVEL());
}

std::string BuyingFile()
{
    return MRVCommon::CachePath("buying");
}

void SetBuying(bool inIsBuying)
{
    StorageAlert::Check(FileIOExtension::SaveAsFile(inIsBuying, BuyingFile(), MD5(BuyingFile())));
}

Json PurchaseData(const Receipt& inReceipt)
{
    using namespace PaymentStringKeys;
    Json data;
    if (!inReceipt.order_id.empty())
        data.Set(Params::tID, inReceipt.order_id);
    const Json nested = PaymentManager::marketType() == EMarket::ONESTORE
                            ? Json::Parse(inReceipt.signed_data, "a receipt")
                            : Json();
    data.Set(Params::signedData, nested.IsObject() ? nested : Json(inReceipt.signed_data));
    return data.Set(Params::signature, inReceipt.signature);
}
} // namespace

PaymentManager& PaymentManager::Instance()
{
    static PaymentManager manager;
    return manager;
}

void PaymentManager::Init()
{
    Store().Init();
    Services.RefreshProducts = [] {
        Instance().GetProductInfo({}, Payment::GetProductIdListByMarket(marketType()));
    };
}

std::string PaymentManager::marketType()
{
    return MRVCommon::currentMarketId();
}

bool PaymentManager::Buying()
{
    return FileIOExtension::LoadFromFile<bool>(BuyingFile(), MD5(BuyingFile())).value_or(false);
}

std::string PaymentManager::GetCampaign(const std::optional<std::string>& inText)
{
    if (!inText)
        return "";
    const auto parts = Text::Split(*inText, ';');
    return parts.size() > 1 ? parts[1] : "normal";
}

void PaymentManager::GetProductInfo(GetProductInfoCallback inCallback, const ProductIds& inItemIds,
                                    const ProductIds& inSubsIds)
{
    _onReceivedProductInfo = inCallback;
    const auto take = [this](bool inIsSuccess, const auto& inProducts, const auto& inPurchases) {
        if (inIsSuccess) {
            ProductSet = inProducts;
            PurchaseSet = inPurchases;
        }
        _purchaseSet = inPurchases;
        _onReceivedProductInfo(inIsSuccess);
    };
    Store().GetProductInfo({this, take}, inItemIds, inSubsIds);
}

// ---- A purchase

void PaymentManager::Purchase(PaymentCallback inCallback, Campaign inCampaign, int inPaymentId,
                              const std::string& inProductId, bool isSubs, int inGiftTargetId)
{
    _isSubs = isSubs;
    _paymentId = inPaymentId;
    _giftTargetId = inGiftTargetId;
    _onResponsed = inCallback;
    _tryingMarketId = DeployKey(inProductId);
    _tryingCampaign = inCampaign == Campaign::gift ? "gift" : "normal";
    Log::Info(Text::Format("[PAYMENT] Trying (paymentId: {0}, productId: {1}, campaign: {2})", _paymentId,
                           _tryingMarketId, _tryingCampaign));
    RequestPaymentTicket();
}

void PaymentManager::RequestPaymentTicket()
{
    Log::Info("[PAYMENT] RequestPurchase");
    _targetProductId = _tryingMarketId;
    _campaign = _tryingCampaign;
    ServerModel::Instance().payment_ticket.clear();
    Server::payment_cash_ticket(_paymentId, _giftTargetId == 0 ? "" : std::to_string(_giftTargetId))
        .Send({this, &PaymentManager::OnResponsedPaymentTicket});
}

void PaymentManager::OnResponsedPaymentTicket(bool inIsSuccess)
{
    Log::Info("[PAYMENT] OnResponsedPaymentTicket");
    const std::string& ticket = ServerModel::Instance().payment_ticket;
    if (inIsSuccess && !IsNullOrEmpty(ticket))
        RequestPurchase(ticket);
    else
        CompletedPurchase(false);
}

void PaymentManager::RequestPurchase(const std::string& inTicket)
{
    Log::Info("[PAYMENT] RequestPurchase => productId: " + _targetProductId);
    const auto answered = [this](bool inIsSuccess, const PurchaseInfo* inPurchase) {
        if (!inIsSuccess)
            return CompletedPurchase(false);
        Log::Info(Text::Format("[PAYMENT] Bought! signedData: {0}, signature: {1}", inPurchase->signed_data,
                               inPurchase->signature));
        OnResponsedPurchase(*inPurchase, false);
    };
    Store().Purchase({this, answered}, _targetProductId, inTicket, _campaign, _isSubs ? "subs" : "inapp");
}

void PaymentManager::OnResponsedPurchase(const Receipt& inReceipt, bool isUnfinished)
{
    if (IsNullOrEmpty(inReceipt.productId) || IsNullOrEmpty(inReceipt.ticket.value_or(""))) {
        Log::Error("[PAYMENT] Invalid payment ticket!");
        Store().ClearCache(inReceipt.order_id);
        return OnServerAccept(false);
    }
    _campaign = inReceipt.campain.value_or("");
    _targetProductId = inReceipt.productId;
    SetBuying(true);

    const Payment* row = Statics::Instance().payment.First(
        [this](const Payment& inRow) { return DeployKey(inRow.market_item_id) == _targetProductId; });
    if (!row) {
        Log::Info("[PAYEMNT] is wrong order Id.");
        if (_onResponsed)
            return std::exchange(_onResponsed, nullptr)(false, _paymentId);
    } else if (MrvBuildSettings::IsService())
        AnalyticsManager::Purchase(row->market, Text::FromNumber(row->price_US), std::to_string(row->id),
                                   "usd", isUnfinished ? "unfinished" : "normal");

    const auto answered = [this, order = inReceipt.order_id](bool inIsSuccess) {
        if (inIsSuccess)
            Store().ClearCache(order);
        else if (!ServerModel::Instance().wasRefused())
            _isOrderUndecided = true;
        OnServerAccept(inIsSuccess);
    };
    const auto now = int64_t(DateTime::UtcNow().UnixMilliseconds());
    const std::string check = MD5(inReceipt.order_id + std::to_string(now) + inReceipt.productId);
    Server::payment_cash_accept(*inReceipt.ticket, GetCampaign(inReceipt.campain), check,
                                PurchaseData(inReceipt))
        .Send({this, answered});
}

void PaymentManager::OnServerAccept(bool inIsSuccess)
{
    if (inIsSuccess)
        Log::Info(Text::Format(
            "[PAYMENT] OnServerAccept (campaign: {0}, targetPaymentId: {1},  targetProductId: {2})",
            _campaign, _paymentId, _targetProductId));
    if (_unfinishedPaymentStack.empty())
        return CompletedPurchase(inIsSuccess);
    Log::Info("[PAYMENT] OnServerAccept => _unfinishedPaymentStack");
    _unfinishedPaymentStack.pop_back();
    SendUnfinishedPaymentData();
}

void PaymentManager::CompletedPurchase(bool inIsSuccess)
{
    Log::Info(
        Text::Format("[PAYMENT] CompletedPayment(success: {0}, targetPaymentId: {1}, targetProductId: {2})",
                     inIsSuccess, _paymentId, _targetProductId));
    SetBuying(false);
    // Empty before the call, because the caller may begin his next purchase in it.
    std::exchange(_onResponsed, nullptr)(inIsSuccess, std::exchange(_paymentId, 0));
}

// ---- What was left unfinished

void PaymentManager::CheckUnfinishedPayment(UnfinishedPaymentCallback inCallback)
{
    _paymentId = _unfinishedPaymentCount = 0;
    _isOrderUndecided = false;
    _onReceivedUnfinishedPayment = inCallback;
    ServerModel::Instance().payment_ticket.clear();
    const auto answered = [this](bool, const std::vector<UnfinishedPayment>& inOrders) {
        // A recovery that a return to the title cut short has left orders here, which the store lists again.
        _unfinishedPaymentStack = inOrders;
        _unfinishedPaymentCount = int(inOrders.size());
        inOrders.empty() ? CompletedUnfinishedPayment(false) : SendUnfinishedPaymentData();
    };
    Store().CheckUnfinishedPayment({this, answered});
}

void PaymentManager::SendUnfinishedPaymentData()
{
    if (!_unfinishedPaymentStack.empty())
        return OnResponsedPurchase(UnfinishedPayment(_unfinishedPaymentStack.back()), true);
    // What the server has refused goes as well; what it hasn't decided is paid for, and has to stay.
    if (!_isOrderUndecided)
        Store().ClearCacheAll();
    CompletedUnfinishedPayment(true);
}

void PaymentManager::CompletedUnfinishedPayment(bool inIsSuccess)
{
    Log::Info(Text::Format(
        "[PAYMENT] Completed unfinished payment(success: {0}, targetPaymentId: {1}, targetProductId: {2})",
        inIsSuccess, _paymentId, _targetProductId));
    SetBuying(false);
    std::exchange(_onReceivedUnfinishedPayment, nullptr)(inIsSuccess, _unfinishedPaymentCount);
}
