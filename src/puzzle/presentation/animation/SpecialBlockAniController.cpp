#include "puzzle/presentation/animation/SpecialBlockAniController.h"
#include "base/Log.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/presentation/animation/EBlockAnimationTypeUtil.h"

void SpecialBlockAniController::Animate(int inAnimationType, Callback<> onComplete, Callback<> onTriggered)
{
    using namespace EBlockAnimationTypeUtil;
    _lastAnimationType = inAnimationType;
    constexpr KindSet STEADY = {EBlockType::SPECIAL_CLEANER, EBlockType::SPECIAL_CRABOO,
                                EBlockType::SPECIAL_SKUNK};
    constexpr KindSet OTHERS = {EBlockType::SPECIAL_MATCH_4_V, EBlockType::SPECIAL_MATCH_4_H,
                                EBlockType::SPECIAL_MATCH_LT, EBlockType::SPECIAL_RAINBOW};
    // A wrong kind plays all the same: somebody may wait for the end.
    if (!STEADY(_type) && !OTHERS(_type))
        Log::Error("SpecialBlockAniController::Animate() - _type is wrong");
    if (_isExplosing || (STEADY(_type) && IsTensionAnimation(inAnimationType)) ||
        (_type == EBlockType::SPECIAL_CLEANER && IsCutionAnimation(inAnimationType)))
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
