#pragma once
#include "base/Callback.h"
#include "puzzle/rules/CrossBlockTargetFinder.h"

class Block;
class CrossBlockObject;

/// Flies the butterflies: a removed cross block flies off and strikes one more cell, the one that helps the
/// goals most.
class CrossBlockManager : public Tracked {
public:
    static CrossBlockManager& It();

    void Clear();

    /// Takes the block over from `Block::Remove`.
    void Add(Block& inBlock, Callback<int> onCellFree);
    /// Butterflies in the air.
    int GetActiveObjectCount() const { return int(_activeObjects.size()); }
    bool IsAttackableIndex(int inIndex) const { return _targetFinder.IsAttackableIndex(inIndex); }

    // The butterflies report.

    void OnAttacked(int inIndex);
    void RemoveActiveObject(CrossBlockObject& inObject);

private:
    std::vector<Ref<CrossBlockObject>> _activeObjects;
    CrossBlockTargetFinder _targetFinder;
};
