#include "puzzle/presentation/animation/CrossBlockAniController.h"
#include "puzzle/presentation/animation/EBlockAnimationTypeUtil.h"

void CrossBlockAniController::Animate(int inAnimationType, Callback<> onComplete, Callback<> onTriggered)
{
    using namespace EBlockAnimationTypeUtil;
    _lastAnimationType = inAnimationType;
    if (inAnimationType == CLEAR)
        _isCasted = _isMoving = false;
    if (_isMoving || (_isCasted && inAnimationType != MOVE))
        return;
    _isMoving = inAnimationType == MOVE;
    _isCasted |= inAnimationType == CAST;
    const int played = IsExplosionAnimation(inAnimationType)  ? int(EXPLOSION_DEFAULT)
                       : inAnimationType == CUTION_HORIZONTAL ? int(CUTION_VERTICAL)
                                                              : inAnimationType;
    Play(played, std::move(onComplete), std::move(onTriggered));
}

void CrossBlockAniController::Clear()
{
    _isCasted = _isMoving = false;
    BlockAniController::Clear();
}
