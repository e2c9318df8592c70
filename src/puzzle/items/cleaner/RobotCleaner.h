#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/items/cleaner/CleanerRemovalInfo.h"

class Block;
class EffectAnimation;

/// Drives a cleaner's block along its way, takes the cells that it gets to, and blows it up at the end. No
/// block falls meanwhile.
class RobotCleaner : public MRVBehaviour {
public:
    /// How wide the red one sweeps, which the level editor may change, and the common one.
    inline static float RED_CLEANER_REMOVAL_RANGE = 150;
    static constexpr float CLEANER_ORIGIN_REMOVAL_RANGE = 66;

    void Init(Ref<Block> inTarget, Vec2 inDirection);
    void Run(CleanerRemovalInfo inRemovalInfo);
    Ref<Block> TargetBlock() const { return _targetBlock; }
    void Clear();

    void AdjustLayer();
    void DisplayTrailEffect();
    void RemoveBlockAt(int inIndex);
    /// The same, once for each cell.
    void RemoveAt(int inIndex);
    void RemoveSelf();
    void OnCleanerRemoved();

private:
    Routine Co_Move(CleanerRemovalInfo inRemovalInfo);
    void FollowBlock();

    Ref<EffectAnimation> _trailEffect;
    Ref<Block> _targetBlock;
    int _srcIndex = -1;
    /// The cell that it is in; -1 in the pool.
    int _oldIndex = -1;
    std::vector<int> _oldIndice;
};

/// Drivers between two runs. They go with their scene.
namespace RobotCleanerFactory {
Ref<RobotCleaner> GetObject();
void ReturnToPool(Ref<RobotCleaner> inCleaner);
void ReleasePool();
} // namespace RobotCleanerFactory
