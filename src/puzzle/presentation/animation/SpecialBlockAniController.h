#pragma once
#include "puzzle/presentation/animation/BlockAniController.h"

/// Stripes, bombs, rainbows, cleaners and items: they burst in one way only, and idle between their motions.
class SpecialBlockAniController : public BlockAniController {
public:
    using BlockAniController::BlockAniController;
    void Animate(int inAnimationType, Callback<> onComplete = {}, Callback<> onTriggered = {}) override;
};
