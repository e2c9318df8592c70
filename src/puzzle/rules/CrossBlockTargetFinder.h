#pragma once
#include "base/Callback.h"
#include "puzzle/rules/TypeMap.h"

class Block;

struct CrossBlockTargetInfo {
    int index = -1;
    /// The bear that stands above the target; none for other targets.
    Ref<Block> targetBlock;
};

/// Chooses where butterflies strike. Those in the air together form a wave and keep out of each other's way.
class CrossBlockTargetFinder {
public:
    /// Takes the goals of the current stage.
    void Init();
    void Clear();

    /// inAdjacent are the neighbours of the cross block, which go with it.
    CrossBlockTargetInfo GetAttackTarget(const std::vector<int>& inAdjacent);
    bool IsAttackableIndex(int inIndex) const;
    void RemoveTarget(int inIndex);
    /// The last butterfly is gone.
    void EndWave();

private:
    /// The kind of goal that a strike on the cell helps, or -1. Counts the looks at goals in the ground.
    int IsMissionItem(int inIndex);
    int GetTriggerBlockNextIndex(int inIndex) const;

    std::vector<int> _currentTargets;
    std::vector<int> _missionItems;
    std::array<int, CELL_COUNT> _boardTileChecker = {};
};
