#pragma once
#include "base/Json.h"
#include "base/Maybe.h"
#include "base/OrderedMap.h"

/// The goals of a level: how many of what to collect. A goal's key is a kind of block, or a kind of ground
/// and TYPE_BOARD_TILE_DELTA, or a kind of hidden object and TYPE_HIDDEN_OBJ_DELTA.
class MissionData {
public:
    static constexpr int TYPE_BOARD_TILE_DELTA = 10000;
    static constexpr int TYPE_HIDDEN_OBJ_DELTA = 100000;

    /// Key to count, in the order of the level's file.
    const OrderedMap<int, int>& GetItems() const { return _items; }
    /// A count below 1 removes the goal.
    void SetCollectItem(int inType, int inCount);
    void RemoveCollectingItem(int inType) { _items.Remove(inType); }
    /// A negative count changes only a goal that is there.
    void AddCollectItemCount(int inType, int inCount);
    /// The three bears are one goal, that of the first.
    bool IsMissionType(int inType) const;
    bool HasHiddenObjMissionType() const;
    /// A line for each goal, for people to read.
    std::string GetDescription() const;

    /// The most blocks of a kind that the board may hold at a time; 0 when there is no limit.
    int GetMaxBlockCount(int inType) const;
    void SetMaxBlockCount(int inType, int inCount);
    void RemoveMaxBlockCount(int inType);
    Maybe<OrderedMap<int, int>> MaxBlockCount;

    void Clear();

    /// False when a goal or a limit is there twice.
    bool Import(const Json& inNode);
    Json Export() const;

private:
    OrderedMap<int, int> _items;
};
