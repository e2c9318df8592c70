#pragma once
#include "foundation/MRVBehaviour.h"

/// Darkens the board around what the player may touch. Not built yet: it stays light.
class InGameDimmedLayer : public MRVBehaviour {
public:
    /// For the axe.
    void ShowClickBloopDimmedLayer() {}
    void Close() {}
};
