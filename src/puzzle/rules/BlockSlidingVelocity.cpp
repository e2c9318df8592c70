#include "puzzle/rules/BlockSlidingVelocity.h"
#include "puzzle/board/NotBuiltYet.h"

void BlockSlidingVelocity::WarmUp(float inInitialSpeed)
{
    NotBuiltYet();
}

float BlockSlidingVelocity::Advance()
{
    NotBuiltYet();
    return {};
}

void BlockSlidingVelocity::ResetCurrentVelocity(float inSpeed)
{
    NotBuiltYet();
}

void BlockSlidingVelocity::InitSlowDownForce()
{
    NotBuiltYet();
}

bool BlockSlidingVelocity::SlowDown()
{
    NotBuiltYet();
    return {};
}
