#pragma once
#include "base/Common.h"
#include <map>

/// Some levels want a number of certain blocks on the board. This decides when a spawner makes one of them,
/// and spreads them over the moves.
class MaxBlockController {
public:
    void Clear() { _createCountOnTurn.clear(); }
    /// The kind to make in place of a random block, or 0.
    int GetBlockType();

private:
    bool CheckCreatable(int inType, int inMaxCount);

    /// By remaining moves and kind.
    std::map<std::pair<int, int>, int> _createCountOnTurn;
};
