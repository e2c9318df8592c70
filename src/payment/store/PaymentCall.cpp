/*
 * Builds the JSON messages for the store. The base class has already put the action into _message
 * when these constructors run, so they add only what belongs to their own request.
 */
#include "payment/store/PaymentCall.h"

using namespace PaymentStringKeys;

PaymentCallPurchase::PaymentCallPurchase(const std::string& inItemId, const std::string& inItemType,
                                         const std::string& inExtraData)
    : PaymentCall(PaymentAction::PURCHASE)
{
    _message.Set(Params::itemId, inItemId)
        .Set(Params::itemType, inItemType)
        .Set(Params::extraData, inExtraData);
}

PaymentCallClearHistroy::PaymentCallClearHistroy(const std::string& inOrderId)
    : PaymentCall(PaymentAction::CLEAR_HISTORY)
{
    _message.Set(Params::orderId, inOrderId);
}

PaymentCallProduntInfo::PaymentCallProduntInfo(const ProductIds& inItemIds, const ProductIds& inSubsIds)
    : PaymentCall(PaymentAction::GET_PRODUCT_INFO)
{
    // A missing list leaves its member out. Items "a" and "b" without subscriptions give
    // {"action":"GET_PRODUCT_INFO","itemIds":["a","b"]}.
    if (inItemIds)
        _message.Set(Params::itemIds, Json::ArrayOf(*inItemIds));
    if (inSubsIds)
        _message.Set(Params::subsIds, Json::ArrayOf(*inSubsIds));
}
