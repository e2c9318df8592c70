#include "payment/PaymentManager.h"
#include "app/popups/StorageAlert.h"
#include "app/services/AnalyticsManager.h"
#include "events/SpecialOfferManager.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/lifetimes/Answer.h"
#include "foundation/lifetimes/MrvSingletonManager.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "storage/FileIOExtension.h"

COMPONENT(PaymentManager);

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
} // namespace

PaymentManager& PaymentManager::Instance()
{
    return *MrvSingletonManager::Get<PaymentManager>();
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
    const auto take = [=, this](bool inIsSuccess, const auto& inProducts, const auto& inPurchases) {
        if (inIsSuccess)
            ProductSet = inProducts, PurchaseSet = inPurchases;
        _purchaseSet = inPurchases;
        inCallback(inIsSuccess);
    };
    Store().GetProductInfo({this, take}, inItemIds, inSubsIds);
}

// ---- A purchase

void PaymentManager::Purchase(PaymentCallback inCallback, Campaign inCampaign, int inPaymentId,
                              const std::string& inProductId, bool isSubs, int inGiftTargetId)
{
    StartRoutine(
        Co_Purchase(inCallback, {inPaymentId, inGiftTargetId == 0 ? "" : std::to_string(inGiftTargetId),
                                 DeployKey(inProductId), inCampaign == Campaign::gift ? "gift" : "normal",
                                 isSubs ? "subs" : "inapp"}));
}

Routine PaymentManager::Co_Purchase(PaymentCallback inCallback, Wish inWish)
{
    co_await Until([this] { return !std::exchange(_isBusy, true); });
    Log::Info(Text::Format("[PAYMENT] Trying (paymentId: {0}, productId: {1}, campaign: {2})",
                           inWish.paymentId, inWish.productId, inWish.campaign));
    std::string ticket;
    co_await RequestPaymentTicket(inWish, ticket);
    std::optional<PurchaseInfo> purchase;
    if (!IsNullOrEmpty(ticket))
        co_await RequestPurchase(inWish, ticket, purchase);
    EOrder order = UNDECIDED;
    if (purchase)
        co_await OnResponsedPurchase(*purchase, inWish.paymentId, order);
    CompletedPurchase(inCallback, inWish, order == ACCEPTED);
}

void PaymentManager::CompletedPurchase(const PaymentCallback& inCallback, const Wish& inWish,
                                       bool inIsSuccess)
{
    Log::Info(
        Text::Format("[PAYMENT] CompletedPayment(success: {0}, targetPaymentId: {1}, targetProductId: {2})",
                     inIsSuccess, inWish.paymentId, inWish.productId));
    _isBusy = false;
    inCallback(inIsSuccess, inWish.paymentId);
}

Routine PaymentManager::RequestPaymentTicket(const Wish& inWish, std::string& outTicket)
{
    Log::Info("[PAYMENT] RequestPurchase");
    ServerModel::Instance().payment_ticket.clear();
    bool isSuccess = false;
    co_await Server::payment_cash_ticket(inWish.paymentId, inWish.friendId).Co_Send(isSuccess);
    outTicket = OnResponsedPaymentTicket(isSuccess);
}

std::string PaymentManager::OnResponsedPaymentTicket(bool inIsSuccess)
{
    Log::Info("[PAYMENT] OnResponsedPaymentTicket");
    return inIsSuccess ? ServerModel::Instance().payment_ticket : "";
}

Routine PaymentManager::RequestPurchase(const Wish& inWish, const std::string& inTicket,
                                        std::optional<PurchaseInfo>& outPurchase)
{
    Log::Info("[PAYMENT] RequestPurchase => productId: " + inWish.productId);
    Answer answer;
    const auto take = [&](bool, const PurchaseInfo* inPurchase) {
        if (inPurchase)
            outPurchase = *inPurchase;
    };
    Store().Purchase(answer.Yes<bool, const PurchaseInfo*>(take), inWish.productId, inTicket, inWish.campaign,
                     inWish.itemType);
    co_await answer;
    if (outPurchase)
        Log::Info(Text::Format("[PAYMENT] Bought! signedData: {0}, signature: {1}", outPurchase->signed_data,
                               outPurchase->signature));
}

// ---- What was left unfinished

void PaymentManager::CheckUnfinishedPayment(UnfinishedPaymentCallback inCallback)
{
    StartRoutine(SendUnfinishedPaymentData(inCallback));
}

Routine PaymentManager::SendUnfinishedPaymentData(UnfinishedPaymentCallback inCallback)
{
    co_await Until([this] { return !std::exchange(_isBusy, true); });
    ServerModel::Instance().payment_ticket.clear();
    std::vector<UnfinishedPayment> orders;
    Answer answer;
    const auto take = [&](bool, const std::vector<UnfinishedPayment>& inOrders) {
        orders.assign(inOrders.rbegin(), inOrders.rend());
    };
    Store().CheckUnfinishedPayment(answer.Yes<bool, const std::vector<UnfinishedPayment>&>(take));
    co_await answer;

    bool isSettled = !orders.empty();
    for (const UnfinishedPayment& receipt : orders) {
        EOrder order;
        co_await OnResponsedPurchase(receipt, 0, order);
        Log::Info("[PAYMENT] OnServerAccept => _unfinishedPaymentStack");
        isSettled &= order != UNDECIDED;
    }
    // What the server has refused goes as well; what it hasn't decided is paid for, and has to stay.
    if (isSettled)
        Store().ClearCacheAll();
    CompletedUnfinishedPayment(inCallback, orders, isSettled);
}

void PaymentManager::CompletedUnfinishedPayment(const UnfinishedPaymentCallback& inCallback,
                                                const std::vector<UnfinishedPayment>& inOrders,
                                                bool inIsSettled)
{
    SetBuying(false);
    Log::Info(Text::Format(
        "[PAYMENT] Completed unfinished payment(success: {0}, targetPaymentId: {1}, targetProductId: {2})",
        inIsSettled, 0, inOrders.empty() ? "" : inOrders.back().productId));
    _isBusy = false;
    inCallback(inIsSettled, int(inOrders.size()));
}

// ---- The receipt of a new purchase, or of an unfinished one

Routine PaymentManager::OnResponsedPurchase(const Receipt& inReceipt, int inPaymentId, EOrder& outOrder)
{
    const bool isUnfinished = inPaymentId == 0;
    outOrder = REFUSED;
    if (IsNullOrEmpty(inReceipt.productId) || IsNullOrEmpty(inReceipt.ticket.value_or(""))) {
        Log::Error("[PAYMENT] Invalid payment ticket!");
        Store().ClearCache(inReceipt.order_id);
        co_return;
    }
    SetBuying(true);
    const Payment* row = Statics::Instance().payment.First(
        [&](const Payment& inRow) { return DeployKey(inRow.market_item_id) == inReceipt.productId; });
    if (!row) {
        Log::Info("[PAYEMNT] is wrong order Id.");
        if (!isUnfinished)
            co_return;
    } else if (MrvBuildSettings::IsService())
        AnalyticsManager::Purchase(row->market, Text::FromNumber(row->price_US), std::to_string(row->id),
                                   "usd", isUnfinished ? "unfinished" : "normal");

    const auto now = int64_t(DateTime::UtcNow().UnixMilliseconds());
    const std::string check = MD5(inReceipt.order_id + std::to_string(now) + inReceipt.productId);
    const ServerCall accept =
        Server::payment_cash_accept(*inReceipt.ticket, GetCampaign(inReceipt.campain), check,
                                    inReceipt.PurchaseData(marketType() == EMarket::ONESTORE));
    bool isAccepted = false;
    co_await accept.Co_Send(isAccepted);
    SetBuying(false);
    outOrder = isAccepted ? ACCEPTED : accept.IsOpen() ? UNDECIDED : REFUSED;
    if (isAccepted && isUnfinished && row)
        SpecialOfferManager::OnOrderSettled(row->market_item_id);
    if (isAccepted)
        OnServerAccept(inReceipt, inPaymentId);
}

void PaymentManager::OnServerAccept(const Receipt& inReceipt, int inPaymentId)
{
    Store().ClearCache(inReceipt.order_id);
    Log::Info(
        Text::Format("[PAYMENT] OnServerAccept (campaign: {0}, targetPaymentId: {1},  targetProductId: {2})",
                     inReceipt.campain.value_or(""), inPaymentId, inReceipt.productId));
}
