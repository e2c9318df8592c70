#include "puzzle/presentation/animation/BlockCommonAnimator.h"
#include "puzzle/board/NotBuiltYet.h"

void BlockCommonAnimator::DisplayNotSwappableAnimation(int inDirection)
{
    NotBuiltYet();
}

void BlockCommonAnimator::DisplayCutionAnimation(int inDirection)
{
    NotBuiltYet();
}

void BlockCommonAnimator::Clear()
{
    NotBuiltYet();
}

Routine BlockCommonAnimator::Co_NotSwappable(int inDirection)
{
    NotBuiltYet();
    co_return;
}

Routine BlockCommonAnimator::Co_Cution(int inDirection)
{
    NotBuiltYet();
    co_return;
}
