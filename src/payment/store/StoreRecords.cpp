/*
 * Reads the store's JSON objects into records. Members that are missing leave the text fields as
 * they were, so the order of the reads decides which source wins where two can give the same
 * field. Ticket and campaign come out of the payload that PaymentService::Purchase composed.
 */
#include "payment/store/StoreRecords.h"
#include "payment/store/PaymentCall.h"

using namespace PaymentStringKeys;

namespace {
/// Leaves the text as it is when the object lacks the member.
void Take(const Json& inObject, const char* inKey, std::string& ioText)
{
    if (inObject.Has(inKey))
        ioText = inObject[inKey].Text();
}
} // namespace

ProductInfo::ProductInfo(const Json& inObject) : StoreRecord(inObject)
{
    Take(inObject, Params::productId, productId);
    Take(inObject, "type", type);
    Take(inObject, "price", price);
    Take(inObject, "price_currency_code", price_currency_code);
    Take(inObject, "title", title);
    Take(inObject, "description", description);
}

Json Receipt::PurchaseData(bool inIsNested) const
{
    Json data;
    // An order without an id sends no "tid" at all, rather than an empty one.
    if (!order_id.empty())
        data.Set(Params::tID, order_id);
    // With inIsNested the signed text {"productId":"a"} travels as an object with that member,
    // otherwise as one string. Text that isn't an object stays a string either way.
    const Json order = inIsNested ? Json::Parse(signed_data, "a receipt") : Json();
    data.Set(Params::signedData, order.IsObject() ? order : Json(signed_data));
    return data.Set(Params::signature, signature);
}

std::vector<std::string> Receipt::ReadPayload(const Json& inObject)
{
    const auto parts = Text::Split(inObject[Params::developerPayload].Text(), ';');
    // "T7;c1;subs" gives ticket "T7" and campaign "c1", and the caller finds "subs" in parts[2].
    // With fewer than two parts both stay unset, which is how a foreign or missing payload is told
    // from the game's own.
    if (parts.size() >= 2) {
        ticket = parts[0];
        campain = parts[1];
    }
    return parts;
}

PurchaseInfo::PurchaseInfo(const Json& inObject) : Receipt(inObject)
{
    Take(inObject, Params::orderId, order_id);
    const bool isNested = inObject.Has(Params::purchaseData);
    const Json& order = isNested ? inObject[Params::purchaseData] : inObject;
    // Only a stand-by: a signedData member, read at the end, replaces this text.
    if (isNested)
        signed_data = order.ToText();
    Take(order, "packageName", packageName);
    Take(order, Params::productId, productId);
    Take(order, "purchaseToken", purchaseToken);
    purchaseTime = order["purchaseTime"].Double();
    // The store's number is taken as the position in State: 0 purchased, 1 canceled, 2 refunded.
    purchaseState = State(order["purchaseState"].Int());
    autoRenewing = order["autoRenewing"].Bool();
    if (const auto parts = ReadPayload(order); parts.size() >= 3)
        itemType = parts[2];
    Take(inObject, Params::signature, signature);
    Take(inObject, Params::signedData, signed_data);
}

UnfinishedPayment::UnfinishedPayment(const Json& inObject) : Receipt(inObject)
{
    Take(inObject, Params::orderId, order_id);
    Take(inObject, Params::signature, signature);
    Take(inObject, Params::signedData, signed_data);
    const Json order = signed_data.empty() ? Json() : Json::Parse(signed_data, "a receipt");
    // Read after the outer object, so the order id in the signed data wins over the one beside it.
    // Without signed data the outer id stays, and product, ticket and campaign remain empty.
    Take(order, Params::orderId, order_id);
    Take(order, Params::productId, productId);
    ReadPayload(order);
}
