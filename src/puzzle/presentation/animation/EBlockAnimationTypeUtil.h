#pragma once
#include "puzzle/board/EBlockAnimationType.h"
#include "puzzle/cells/KindSet.h"

namespace EBlockAnimationTypeUtil {
using namespace EBlockAnimationType;

inline constexpr KindSet IsExplosionAnimation = {{EXPLOSTION_START, EXPLOSION_END}};
inline constexpr KindSet IsTensionAnimation = {{TENSION_START, TENSION_END}};
inline constexpr KindSet IsCutionAnimation = {CUTION_VERTICAL, CUTION_HORIZONTAL};
constexpr bool IsIdleAnimation(int inType)
{
    return inType == IDLE || inType == IDLE_1;
}

/// The name of the motion without the prefix of its machine: "explode1". "" when there is none.
const char* GetLabel(int inType);
/// The side to which a block bursts, of `EDirection`.
int GetExplosionDirection(int inType);
} // namespace EBlockAnimationTypeUtil
