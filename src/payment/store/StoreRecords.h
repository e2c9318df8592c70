#pragma once
#include "base/Json.h"

/// Something that the store has told, with its own words kept.
class StoreRecord {
public:
    const std::string& GetJsonString() const { return _jsonString; }

    /// "" when the store names none.
    std::string productId;

protected:
    StoreRecord() = default;
    explicit StoreRecord(const Json& inObject) : _jsonString(inObject.IsNothing() ? "" : inObject.ToText()) {}

private:
    std::string _jsonString;
};

struct ProductInfo : StoreRecord {
    ProductInfo() = default;
    explicit ProductInfo(const Json& inObject);

    /// `price` is for players to read.
    std::string type, price, price_currency_code, title, description;
};

/// An order that was paid for, and the store's word for it.
struct Receipt : StoreRecord {
    std::string order_id, signed_data, signature;
    /// What the game gave the purchase to take along.
    std::optional<std::string> ticket, campain;

    /// What the game server checks. Some stores sign an object, which travels as one.
    Json PurchaseData(bool inIsNested) const;

protected:
    using StoreRecord::StoreRecord;
    /// Takes ticket and campaign out of an object's payload, and gives all of its parts.
    std::vector<std::string> ReadPayload(const Json& inObject);
};

struct PurchaseInfo : Receipt {
    enum class State { purchased, canceled, refunded };

    PurchaseInfo() = default;
    /// Stores tell the order in the object itself, or in its "purchaseData".
    explicit PurchaseInfo(const Json& inObject);

    std::string packageName, purchaseToken, itemType;
    double purchaseTime = 0;
    State purchaseState = State::purchased;
    bool autoRenewing = false;
};

/// Paid for, and not yet consumed. Its product is only what the signed data says.
struct UnfinishedPayment : Receipt {
    explicit UnfinishedPayment(const Json& inObject);
};
