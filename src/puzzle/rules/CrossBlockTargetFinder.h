#pragma once
#include "puzzle/cells/TypeMap.h"

struct CrossBlockTargetInfo {
    int index = -1;
    /// The bear that stands above the target, by its cell; -1 for other targets.
    int bearIndex = -1;
};

/// Chooses where butterflies strike. Those in the air together form a wave and keep out of each other's way.
class CrossBlockTargetFinder {
public:
    /// inAdjacent are the neighbours of the cross block, which go with it.
    CrossBlockTargetInfo GetAttackTarget(const std::vector<int>& inAdjacent);
    bool IsAttackableIndex(int inIndex) const;
    void RemoveTarget(int inIndex) { std::erase(_currentTargets, inIndex); }
    /// The last butterfly is gone.
    void EndWave() { *this = {}; }

private:
    CrossBlockTargetInfo ChooseTarget(const std::vector<int>& inAdjacent);
    /// The kind of block or ground on the cell with which a strike helps a goal, or -1. Counts the looks at
    /// ground: after a few, no butterfly of this wave aims at it any more.
    int IsMissionItem(int inIndex);
    bool AreAllPopcornsTargeted() const;
    int GetTriggerBlockNextIndex(int inIndex) const;

    std::vector<int> _currentTargets;
    std::array<int, CELL_COUNT> _boardTileChecker = {};
};
