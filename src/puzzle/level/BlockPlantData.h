#pragma once
#include "base/Json.h"

/// A spawner: where blocks enter the board, which way, and which ones.
class BlockPlantData {
public:
    /// A cell, or a position outside the board beside one (see `IndexUtil`).
    int Index = 0;
    /// The direction in which blocks leave it.
    int Gravity = 0;
    /// The blocks that it makes, over and over; none for colours drawn at random.
    std::vector<int> List;

    void Clear() { List.clear(); }
    void AddBlockType(int inType) { List.push_back(inType); }
    void RemoveBlockTypeAt(size_t inPosition);
    void ModifyBlockTypeAt(size_t inPosition, int inType);

    void Import(const Json& inNode);
    Json Export() const;
};
