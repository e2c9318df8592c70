/*
 * Sends the game's requests to PaymentNativeExtension and turns the JSON answers into records.
 * Each request keeps its caller's callback in a member, and the matching On… method empties that
 * member before calling, so the callback may start the next request. Products and purchases are
 * held in two maps, which are read from the preferences once and written back after each change.
 * Init has to run before the requests, as it starts the store.
 */
#include "payment/store/PaymentService.h"
#include "base/Log.h"
#include "engine/files/Preferences.h"
#include "foundation/helpers/MRVCommon.h"
#include "payment/store/PaymentNativeExtension.h"

using namespace PaymentStringKeys;

namespace {
constexpr const char *PRODUCTS = "MRVPaymentService_ProductInfo",
                     *PURCHASES = "MRVPaymentService_PurchaseInfo";

PaymentNativeExtension& Store()
{
    return PaymentNativeExtension::Instance();
}

std::string PreferenceKey(const char* inPrefix)
{
    // The market is part of the key, so the records of two markets never mix: for a market
    // "google" the products are under "MRVPaymentService_ProductInfo_google".
    return Text::Format("{0}_{1}", inPrefix, MRVCommon::currentMarketId());
}

template <class Record> void Merge(const Json& inObjects, OrderedMap<std::string, Record>& ioSet)
{
    // Records are added to those already there. One with a known product id replaces the older,
    // and one without an id is only logged, as it would have no key.
    for (const Json& object : inObjects.Items()) {
        const Record record(object);
        if (record.productId.empty())
            Log::Info("[" + TypeName<Record>() + "] productId is null.");
        else
            ioSet[record.productId] = record;
    }
}

template <class Set> void Save(const char* inPrefix, const Set& inSet)
{
    std::vector<std::string> objects;
    // The store's own objects are written, so that Merge can read them back with the same
    // constructors that read an answer.
    for (const auto& [id, record] : inSet)
        objects.push_back(record.GetJsonString());
    Preferences::Set(PreferenceKey(inPrefix), "[" + Text::Join(objects, ",") + "]");
}
} // namespace

PaymentService& PaymentService::Instance()
{
    static PaymentService service;
    return service;
}

void PaymentService::Init()
{
    Store().Initialize();
    LoadPaymentDataFromLocal();
}

void PaymentService::LoadPaymentDataFromLocal()
{
    if (std::exchange(_isLoaded, true))
        return;
    Merge(Json::Parse(Preferences::GetText(PreferenceKey(PRODUCTS), "[]"), PRODUCTS), _productSet);
    Merge(Json::Parse(Preferences::GetText(PreferenceKey(PURCHASES), "[]"), PURCHASES), _purchaseSet);
}

void PaymentService::SavePaymentDataToLocal() const
{
    Save(PRODUCTS, _productSet);
    Save(PURCHASES, _purchaseSet);
}

// ---- Products

void PaymentService::GetProductInfo(GetProductInfoCallback inCallback, const ProductIds& inItemIds,
                                    const ProductIds& inSubsIds)
{
    onGetProductInfo = inCallback;
    Store().GetProductInfo(inItemIds, inSubsIds, {this, &PaymentService::OnProductInfo});
}

void PaymentService::OnProductInfo(const std::string&, const Json& inResult)
{
    Log::Info(inResult.IsNothing() ? "NULL" : inResult.ToText());
    // The presence of productInfo alone makes a success. An error comes here too, but lacks that
    // member.
    const bool isSuccess = inResult.Has(Params::productInfo);
    if (isSuccess) {
        Merge(inResult[Params::productInfo], _productSet);
        if (inResult.Has(Params::purchaseInfo)) {
            // Products are merged, but purchases are replaced, so that one the store no longer
            // lists is dropped. With a and b known and b and c in the answer, the products become
            // a, b, c, but the purchases b, c. An answer without purchaseInfo leaves the purchases
            // alone.
            _purchaseSet.clear();
            Merge(inResult[Params::purchaseInfo], _purchaseSet);
        }
        SavePaymentDataToLocal();
    }
    // After a failure the caller still gets the remembered products and purchases, together with
    // false.
    std::exchange(onGetProductInfo, nullptr)(isSuccess, _productSet, _purchaseSet);
}

// ---- A purchase

void PaymentService::Purchase(PurchaseCallback inCallback, const std::string& inProductId,
                              const std::string& inTicket, const std::string& inCampain,
                              const std::string& inItemType)
{
    onPurchase = inCallback;
    // The payload is the only link from the receipt back to this request. Ticket "T7", campaign
    // "c1" and type "subs" travel as "T7;c1;subs", and Receipt::ReadPayload splits them at the
    // semicolons, so no part may contain one.
    Store().Purchase(inProductId, inItemType, Text::Format("{0};{1};{2}", inTicket, inCampain, inItemType),
                     {this, &PaymentService::OnPurchased}, {this, &PaymentService::OnPurchaseError});
}

void PaymentService::OnPurchased(const std::string&, const Json& inResult)
{
    const Json& object = inResult[Params::purchaseInfo];
    PurchaseInfo purchase(object);
    // Both are missing when the payload has fewer than two parts, or when there is no purchase at
    // all. Without them the purchase can't be matched to its ticket, so it counts as failed.
    if (!purchase.ticket || !purchase.campain) {
        Log::Info(object.IsNothing()        ? "[PAYMENT] purchaseInfo is null.(1)"
                  : object.Text() == "null" ? "[PAYMENT] purchaseInfo is null.(2)"
                                            : "[PAYMENT] ticket or campain is null.");
        return SendPurchaseFail();
    }
    // All but "inapp" is remembered as a subscription, also an empty type, which a payload of two
    // parts leaves.
    if (purchase.itemType != "inapp") {
        purchase.autoRenewing = true;
        if (!purchase.productId.empty())
            _purchaseSet[purchase.productId] = purchase;
        SavePaymentDataToLocal();
    }
    if (onPurchase)
        Log::Info("[PAYMENT] success.");
    // The pointer is to a local record and holds only during the call.
    std::exchange(onPurchase, nullptr)(true, &purchase);
}

void PaymentService::OnPurchaseError(const std::string& inStatus, const std::string& inMessage)
{
    Log::Info(Text::Format("[PAYMENT] purchease Error({0})({1})", inStatus, inMessage));
    SendPurchaseFail();
}

void PaymentService::SendPurchaseFail()
{
    std::exchange(onPurchase, nullptr)(false, nullptr);
}

// ---- Open orders

void PaymentService::CheckUnfinishedPayment(CheckUnfinishedPaymentCallback inCallback)
{
    onCheckUnfinishedPayment = inCallback;
    Store().CheckUnfinishedPayment({this, &PaymentService::OnUnfinishedPayment});
}

void PaymentService::OnUnfinishedPayment(const std::string&, const Json& inResult)
{
    Log::Info("CheckUnfinishedPayment" + (inResult.IsNothing() ? "null" : inResult.ToText()));
    const Json& orders = inResult[Params::purchaseInfo];
    std::vector<UnfinishedPayment> list;
    // A single order may come as an object instead of a list.
    if (orders.IsObject())
        list.emplace_back(orders);
    for (const Json& order : orders.Items())
        Log::Info(list.emplace_back(order).GetJsonString());
    // An error and an answer without orders look the same to the caller: false and an empty list.
    std::exchange(onCheckUnfinishedPayment, nullptr)(!list.empty(), list);
}

void PaymentService::ClearCache(const std::string& inOrderId)
{
    Store().ClearCache(inOrderId);
}

void PaymentService::ClearCacheAll()
{
    Store().ClearCacheAll();
}
