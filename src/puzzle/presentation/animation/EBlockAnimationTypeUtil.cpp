#include "puzzle/presentation/animation/EBlockAnimationTypeUtil.h"
#include "puzzle/board/NotBuiltYet.h"

const char* EBlockAnimationTypeUtil::GetLabel(int inType)
{
    NotBuiltYet();
    return {};
}

int EBlockAnimationTypeUtil::GetExplosionDirection(int inType)
{
    NotBuiltYet();
    return {};
}
