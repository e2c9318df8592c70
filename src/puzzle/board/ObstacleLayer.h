#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Block;

/// What holds blocks back: walls between cells, and pretzels that lie on blocks and take the hits for them.
/// The rules ask `LiveBoard` for them. Pretzels are not built yet, so no cell has one.
class ObstacleLayer : public MRVBehaviour {
public:
    void Init();
    void Clear(bool isRestart);
    void CreateLightObstacle(int /*inIndex*/, int /*inType*/) {}

    bool HasPretzelAt(int /*inIndex*/) const { return false; }
    Ref<SceneObject> GetPretzelAt(int /*inIndex*/) const { return nullptr; }
    /// Whether a pretzel took the hit for a block. The block falls once the pretzel is gone.
    bool CheckPretzel(Block& /*inBlock*/) { return false; }
};
