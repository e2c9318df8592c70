#pragma once
#include "payment/store/PaymentService.h"

/// Every purchase for real money, one at a time. The game server gives a ticket; the store takes the money,
/// and signs a receipt with that ticket in it; the server accepts the receipt and gives the goods. Only then
/// is the store's order consumed, so whatever goes wrong on the way, the next start finds it and settles it.
class PaymentManager : public Tracked {
public:
    enum class Campaign { normal, gift };

    /// Whether the goods have arrived, and the id of the `Payment`.
    using PaymentCallback = Callback<bool, int>;
    /// Whether orders were open, and how many.
    using UnfinishedPaymentCallback = Callback<bool, int>;
    using GetProductInfoCallback = Callback<bool>;

    static PaymentManager& Instance();
    /// Before all else.
    void Init();

    /// inProductId is the row's `market_item_id`; gift target 0 is the player himself.
    void Purchase(PaymentCallback inCallback, Campaign inCampaign, int inPaymentId,
                  const std::string& inProductId, bool isSubs, int inGiftTargetId);
    /// Sends the server what the store still holds, each order once.
    void CheckUnfinishedPayment(UnfinishedPaymentCallback inCallback);
    void GetProductInfo(GetProductInfoCallback inCallback, const ProductIds& inItemIds,
                        const ProductIds& inSubsIds = {});
    /// nullptr when the player doesn't have it.
    const PurchaseInfo* GetSubsInfo(std::string_view inSubsId) const { return _purchaseSet.Find(inSubsId); }

    /// "google" or "onestore".
    static std::string marketType();
    /// Whether a receipt was on its way to the server, as a file on the device says.
    static bool Buying();
    /// What the server is told of a receipt's campaign.
    static std::string GetCampaign(const std::optional<std::string>& inText);

    /// As the store last told them.
    PaymentService::Products ProductSet;
    PaymentService::Purchases PurchaseSet;

private:
    void RequestPaymentTicket();
    void OnResponsedPaymentTicket(bool inIsSuccess);
    void RequestPurchase(const std::string& inTicket);
    void OnResponsedPurchase(const Receipt& inReceipt, bool isUnfinished);
    void OnServerAccept(bool inIsSuccess);
    void CompletedPurchase(bool inIsSuccess);

    void SendUnfinishedPaymentData();
    void CompletedUnfinishedPayment(bool inIsSuccess);

    PaymentCallback _onResponsed;
    UnfinishedPaymentCallback _onReceivedUnfinishedPayment;
    GetProductInfoCallback _onReceivedProductInfo;

    // What the caller asked for.
    int _paymentId = 0, _giftTargetId = 0;
    bool _isSubs = false;
    std::string _tryingMarketId, _tryingCampaign;
    // What is being settled: after the store's answer, what the store says.
    std::string _targetProductId, _campaign;

    /// The last is on its way to the server.
    std::vector<UnfinishedPayment> _unfinishedPaymentStack;
    int _unfinishedPaymentCount = 0;
    /// The server has said neither yes nor no to one of them, which has to come again.
    bool _isOrderUndecided = false;

    PaymentService::Purchases _purchaseSet;
};
