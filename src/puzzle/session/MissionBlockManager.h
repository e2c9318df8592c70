#pragma once
#include "base/Ref.h"

class SceneObject;

/// Goals that live on the board: the bunnies in the bushes. Not built yet: there are none.
class MissionBlockManager {
public:
    static MissionBlockManager& It()
    {
        static MissionBlockManager manager;
        return manager;
    }

    void Init() {}
    void Clear(bool /*isRestart*/) {}
    /// The one in the bush there; none when there is none.
    Ref<SceneObject> GetBunnyAt(int /*inIndex*/) const { return nullptr; }
    /// The cells that a move removes.
    void OnBlockMatched(const std::vector<int>& /*inIndice*/) {}
};
