#pragma once
#include "base/Callback.h"
#include "payment/store/PaymentCall.h"
#include "payment/store/StoreRecords.h"

/// The store in the game's own words: its products, a purchase, and what was paid for but never consumed. It
/// remembers products and subscriptions for each market, and knows nothing of the game server.
///
/// One caller waits for each kind of request; a second takes his place.
class PaymentService : public Tracked {
public:
    /// By their product ids.
    using Products = OrderedMap<std::string, ProductInfo>;
    using Purchases = OrderedMap<std::string, PurchaseInfo>;

    using GetProductInfoCallback = Callback<bool, const Products&, const Purchases&>;
    /// nullptr after a failure.
    using PurchaseCallback = Callback<bool, const PurchaseInfo*>;
    using CheckUnfinishedPaymentCallback = Callback<bool, const std::vector<UnfinishedPayment>&>;

    static PaymentService& Instance();

    void Init();
    void GetProductInfo(GetProductInfoCallback inCallback, const ProductIds& inItemIds,
                        const ProductIds& inSubsIds);
    /// Ticket and campaign come back with the receipt. inItemType is "inapp" or "subs".
    void Purchase(PurchaseCallback inCallback, const std::string& inProductId, const std::string& inTicket,
                  const std::string& inCampain, const std::string& inItemType);
    void SendPurchaseFail();
    /// False when there is none, too.
    void CheckUnfinishedPayment(CheckUnfinishedPaymentCallback inCallback);
    /// Consumes one order, or all.
    void ClearCache(const std::string& inOrderId);
    void ClearCacheAll();

    /// Only the first call reads.
    void LoadPaymentDataFromLocal();
    void SavePaymentDataToLocal() const;

private:
    void OnProductInfo(const std::string& inStatus, const Json& inResult);
    void OnPurchased(const std::string& inStatus, const Json& inResult);
    void OnPurchaseError(const std::string& inStatus, const std::string& inMessage);
    void OnUnfinishedPayment(const std::string& inStatus, const Json& inResult);

    Products _productSet;
    /// What the store says that the player owns, and the subscriptions bought since.
    Purchases _purchaseSet;
    bool _isLoaded = false;

    GetProductInfoCallback onGetProductInfo;
    PurchaseCallback onPurchase;
    CheckUnfinishedPaymentCallback onCheckUnfinishedPayment;
};
