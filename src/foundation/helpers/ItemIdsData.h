#pragma once
#include "engine/draw/Sprite.h"

enum class EItemType {
    /// The currency that is paid for.
    CASH = 1,
    COIN = 2,
    /// A row of the server's table of items.
    ITEM = 3,
    HEART = 5,
};

/// Rows that the game itself knows. The dummies enclose a range.
enum class ESubType {
    ADD_TURN_DUMMY_START = 10000,
    ADD_TURN_1,
    ADD_TURN_2,
    ADD_TURN_3,
    ADD_TURN_4,
    ADD_TURN_5,
    ADD_TURN_DUMMY_END,

    HEART_INFINITE_DUMMY_START = 20000,
    HEART_INFINITE_60,
    HEART_INFINITE_120,
    HEART_INFINITE_DUMMY_END,
};

/// One entry of a reward, a price or a gift. Tables and messages write them as "2:0:500,3:20001:1": kind,
/// item and count of each.
struct ItemIdsData {
    ItemIdsData() = default;
    /// All zero for a text of fewer than three parts.
    explicit ItemIdsData(std::string_view inEntry);
    /// One for each piece between commas, so the empty text gives one that is all zero.
    static std::vector<ItemIdsData> ParseItemIDs(std::string_view inEntries);

    EItemType item_type{};
    int item_subId = 0;
    int item_count = 0;

    /// What players read; "" for what is unknown.
    std::string name() const;
    std::string GetDescription() const;
    /// The count, or the worth of an item.
    int GetValue() const;
    bool HasHeartInfiniteItem() const;
    /// None for coins and what is unknown.
    Asset<Sprite> GetSpriteImage() const;
};
