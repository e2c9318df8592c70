#pragma once
#include "puzzle/presentation/animation/BlockAniController.h"

/// The butterfly. Once it has cast its spell it only takes off, and in the air it plays nothing until CLEAR.
class CrossBlockAniController : public BlockAniController {
public:
    using BlockAniController::BlockAniController;
    void Animate(int inAnimationType, Callback<> onComplete = {}, Callback<> onTriggered = {}) override;
    void Clear() override;

private:
    bool _isCasted = false, _isMoving = false;
};
