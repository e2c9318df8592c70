#pragma once
#include "engine/Component.h"
#include "payment/store/PaymentService.h"

/// Every purchase for real money, one after the other. The game server gives a ticket; the store takes the
/// money, and signs a receipt with that ticket in it; the server accepts the receipt and gives the goods.
/// Only then is the store's order consumed: whatever goes wrong on the way, the next pass through the title
/// finds it and settles it, and a receipt that comes twice gives once.
///
/// The return to the title ends what is under way, without a callback.
class PaymentManager : public Component {
public:
    enum class Campaign { normal, gift };

    /// Whether the goods have arrived, and the id of the `Payment`.
    using PaymentCallback = Callback<bool, int>;
    /// Whether there were open orders and none is left, and how many there were.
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
    /// What somebody wants to buy, in the words of the server and of the store.
    struct Wish {
        int paymentId;
        std::string friendId, productId, campaign, itemType;
    };
    enum EOrder { ACCEPTED, REFUSED, UNDECIDED };

    Routine Co_Purchase(PaymentCallback inCallback, Wish inWish);
    Routine RequestPaymentTicket(const Wish& inWish, std::string& outTicket);
    static std::string OnResponsedPaymentTicket(bool inIsSuccess);
    void CompletedPurchase(const PaymentCallback& inCallback, const Wish& inWish, bool inIsSuccess);
    Routine RequestPurchase(const Wish& inWish, const std::string& inTicket,
                            std::optional<PurchaseInfo>& outPurchase);
    Routine SendUnfinishedPaymentData(UnfinishedPaymentCallback inCallback);
    void CompletedUnfinishedPayment(const UnfinishedPaymentCallback& inCallback,
                                    const std::vector<UnfinishedPayment>& inOrders, bool inIsSettled);
    /// Brings the server a receipt. The id of its `Payment` is 0 when it was left unfinished.
    Routine OnResponsedPurchase(const Receipt& inReceipt, int inPaymentId, EOrder& outOrder);
    static void OnServerAccept(const Receipt& inReceipt, int inPaymentId);

    PaymentService::Purchases _purchaseSet;
    bool _isBusy = false;
};
