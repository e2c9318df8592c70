#include "puzzle/presentation/animation/SpecialBlockAniController.h"
#include "puzzle/board/EBlockType.h"
#include "puzzle/presentation/animation/EBlockAnimationTypeUtil.h"

void SpecialBlockAniController::Animate(int inAnimationType, Callback<> onComplete, Callback<> onTriggered)
{
    using namespace EBlockAnimationTypeUtil;
    _lastAnimationType = inAnimationType;
    const bool isCleaner = _type == EBlockType::SPECIAL_CLEANER;
    if (_isExplosing ||
        (isCleaner && (IsCutionAnimation(inAnimationType) || IsTensionAnimation(inAnimationType))))
        return;
    _isExplosing = IsExplosionAnimation(inAnimationType);
    Play(_isExplosing ? int(EXPLOSION_DEFAULT) : inAnimationType,
         {this,
          [=, this] {
              Play(IDLE, {}, {});
              onComplete();
          }},
         std::move(onTriggered));
}
