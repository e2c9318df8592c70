#pragma once
#include "foundation/MRVBehaviour.h"

/// Shows what happens to the ground. Not built yet.
class BoardEffector : public MRVBehaviour {
public:
    void Preload() {}

    void DisplayTileExplosionEffect(int /*inIndex*/) {}
    /// Around the cells of a match that makes a special block.
    void DisplayTileEdgeEffect(const std::vector<int>& /*inIndice*/) {}
};
