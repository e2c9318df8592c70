#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/board/Stick.h"

class Block;

/// What holds blocks back: walls between cells, and pretzels that lie on blocks and take the hits for them.
/// The rules ask `LiveBoard` for them. Pretzels are not built yet, so no cell has one.
class ObstacleLayer : public MRVBehaviour {
public:
    void Init();
    void Clear(bool isRestart);
    /// No wall between the cells and no pretzel on either.
    bool CanMoveBetween(int lhs, int rhs) const
    {
        return !_stickController.HasStickDataBetween(lhs, rhs) && !HasPretzelAt(lhs) && !HasPretzelAt(rhs);
    }
    void CreateLightObstacle(int /*inIndex*/, int /*inType*/) {}

    bool HasPretzelAt(int /*inIndex*/) const { return false; }
    Ref<SceneObject> GetPretzelAt(int /*inIndex*/) const { return nullptr; }
    /// Whether a pretzel took the hit for a block. The block falls once the pretzel is gone.
    bool CheckPretzel(Block& /*inBlock*/) { return false; }

private:
    StickController _stickController;
};
