#pragma once
#include "base/Fields.h"

/// What the game can ask of a store. The name is what travels.
enum class PaymentAction {
    UNKNOWN,
    INITIALIZE,
    PURCHASE,
    /// Lists what was paid for, but not consumed.
    CHECK_UNFINISHED_PAYMENT,
    /// Consumes one order, and all of them.
    CLEAR_HISTORY,
    CLEAR_HISTORY_ALL,
    GET_PRODUCT_INFO,
    PAYMENT_RESTORE,
    REQUEST_REVIEW,
};

template <> struct EnumNames<PaymentAction> {
    using enum PaymentAction;
    static constexpr std::pair<std::string_view, PaymentAction> NAMES[] = {
        {"UNKNOWN", UNKNOWN},
        {"INITIALIZE", INITIALIZE},
        {"PURCHASE", PURCHASE},
        {"CHECK_UNFINISHED_PAYMENT", CHECK_UNFINISHED_PAYMENT},
        {"CLEAR_HISTORY", CLEAR_HISTORY},
        {"CLEAR_HISTORY_ALL", CLEAR_HISTORY_ALL},
        {"GET_PRODUCT_INFO", GET_PRODUCT_INFO},
        {"PAYMENT_RESTORE", PAYMENT_RESTORE},
        {"REQUEST_REVIEW", REQUEST_REVIEW},
    };
};

namespace PaymentStringKeys {
constexpr const char* version = "1.0.0";

/// The members of messages, answers and receipts.
namespace Params {
constexpr const char *action = "action", *result = "result", *error = "error", *statusCode = "status",
                     *statusMessage = "statusMessage";
constexpr const char *itemId = "itemId", *itemType = "itemType", *extraData = "extraData",
                     *itemIds = "itemIds", *subsIds = "subsIds";
constexpr const char *productInfo = "productInfo", *purchaseInfo = "purchaseInfo",
                     *purchaseData = "purchaseData";
constexpr const char *orderId = "orderId", *productId = "productId", *developerPayload = "developerPayload",
                     *signedData = "signedData", *signature = "signature", *tID = "tid";
} // namespace Params
} // namespace PaymentStringKeys

/// The stores, as tables and preferences name them.
namespace EMarket {
constexpr std::string_view ALL = "all", APPSTORE = "ios", GOOGLEPLAY = "google", ONESTORE = "onestore";

constexpr bool IsApple(std::string_view inMarket)
{
    return inMarket == APPSTORE;
}
constexpr bool IsAndroid(std::string_view inMarket)
{
    return inMarket == GOOGLEPLAY || inMarket == ONESTORE;
}
} // namespace EMarket

/// Ids of products. None is another thing than an empty list: the store isn't asked about that kind.
using ProductIds = std::optional<std::vector<std::string>>;

/// One message to the store's plug-in: {"action":"CLEAR_HISTORY", "orderId":"…"}.
class PaymentCall {
public:
    explicit PaymentCall(PaymentAction inAction) : _action(inAction) {}
    PaymentAction getAction() const { return _action; }
    Json makeDefaultParam() const { return Json().Set(PaymentStringKeys::Params::action, NameOf(_action)); }
    std::string getParamString() const { return _message.ToText(); }

private:
    PaymentAction _action;

protected:
    Json _message = makeDefaultParam();
};

struct PaymentCallPurchase : PaymentCall {
    /// The store keeps inExtraData, and gives it back inside the receipt.
    PaymentCallPurchase(const std::string& inItemId, const std::string& inItemType,
                        const std::string& inExtraData);
};

struct PaymentCallClearHistroy : PaymentCall {
    explicit PaymentCallClearHistroy(const std::string& inOrderId);
};

struct PaymentCallProduntInfo : PaymentCall {
    PaymentCallProduntInfo(const ProductIds& inItemIds, const ProductIds& inSubsIds);
};
