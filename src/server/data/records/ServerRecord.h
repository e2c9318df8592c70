#pragma once
#include "base/Fields.h"

/// What the game server tells about a player comes in records, and its tables in rows. Each lists its fields
/// once, under the names that the server uses; that list reads answers, writes requests and keeps the record
/// in files.
///
///     struct Item : ServerRecord {
///         int count = 0, item_id = 0;
///         double expiredTime = 0;
///         void Fields(FieldList& f) override
///         {
///             f("count", count)("item_id", item_id).OnlyRead()("expire_at", expiredTime);
///         }
///     };
///
/// `ToJson(item)` has all fields: what our own server answers with.
struct ServerRecord {
    virtual void Fields(FieldList& f) = 0;

    /// Members that the object lacks leave their fields as they are.
    void DecodeFromJson(const Json& inObject);
    /// What the game sends: without fields that are only read, and without texts that stand for no value.
    virtual Json EncodeAsJson() const;

protected:
    ~ServerRecord() = default;
    /// For what is more than a field; called last.
    virtual void DecodeToCustomData(const Json&) {}
    virtual void EncodeToCustomData(Json&) const {}
};
