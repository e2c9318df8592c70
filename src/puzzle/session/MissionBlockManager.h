#pragma once
#include "base/Common.h"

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
    /// The cells that a move removes.
    void OnBlockMatched(const std::vector<int>& /*inIndice*/) {}
};
