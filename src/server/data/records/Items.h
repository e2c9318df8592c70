#pragma once
#include "server/data/records/ServerRecord.h"

/// What the player owns and is given. `item_ids` are texts for `ItemIdsData`.
namespace ServerDatas {
struct Item : ServerRecord {
    int count = 0, item_id = 0;
    /// In milliseconds since 1970; 0 for what lasts.
    double expiredTime = 0;

    void Fields(FieldList& f) override
    {
        f("count", count)("item_id", item_id).OnlyRead()("expire_at", expiredTime);
    }
};

struct Reward : ServerRecord {
    /// `reason` is a word of the server's: "cash_tree".
    std::string item_ids, reason;

    void Fields(FieldList& f) override { f("item_ids", item_ids)("reason", reason); }
};

struct RouletteReward : ServerRecord {
    std::string id, item_ids;

    void Fields(FieldList& f) override { f("id", id)("item_ids", item_ids); }
};
struct LuckyboxReward : RouletteReward {};
struct TreasureReward : RouletteReward {};

/// When a treasure was taken.
struct TreasureRewardStatus : ServerRecord {
    std::string id, tm;

    void Fields(FieldList& f) override { f("id", id)("tm", tm); }
};
struct TutorialRewardStatus : TreasureRewardStatus {};

/// A reward of the game of hidden creatures.
struct VeskoReward : ServerRecord {
    enum Type { None, Cash, Coin, Item, Heart };

    std::string id, item_ids;

    Type rewardType() const { return Type(Text::ToInt(Part(0)).value_or(0)); }
    std::string itemId() const { return Part(1); }
    int rewardCount() const { return Text::ToInt(Part(2)).value_or(0); }

    void Fields(FieldList& f) override { f("id", id)("item_ids", item_ids); }

private:
    std::string Part(size_t inIndex) const
    {
        const auto parts = Text::Split(item_ids, ':');
        return inIndex < parts.size() ? parts[inIndex] : "";
    }
};
} // namespace ServerDatas
