/*
 * Each method passes control straight to `NotBuiltYet`. Position, velocity and flags of the slider
 * stay as they are, and callbacks are not kept.
 */
#include "puzzle/rules/BlockSlider.h"
#include "puzzle/board/NotBuiltYet.h"

void BlockSlider::Clear()
{
    NotBuiltYet();
}

void BlockSlider::Slide(int inFrom, int inTo, float inSpeed)
{
    NotBuiltYet();
}

void BlockSlider::Stop(Callback<int> onStopped, bool isByRemoval)
{
    NotBuiltYet();
}

void BlockSlider::AdvanceTime(float inDelta)
{
    NotBuiltYet();
}

void BlockSlider::AdvanceTimeForWating()
{
    NotBuiltYet();
}

void BlockSlider::UpdatePositionY(float inY)
{
    NotBuiltYet();
}

void BlockSlider::OnFirstMove()
{
    NotBuiltYet();
}

bool BlockSlider::UpdatePosition()
{
    NotBuiltYet();
    return {};
}

void BlockSlider::OnArrived()
{
    NotBuiltYet();
}

void BlockSlider::PassOn(int inDstIndex, int inDirection)
{
    NotBuiltYet();
}

void BlockSlider::SlideComplete(bool isWating)
{
    NotBuiltYet();
}

void BlockSlider::OnStoppedBlock()
{
    NotBuiltYet();
}

bool BlockSlider::CheckMoveToWarp()
{
    NotBuiltYet();
    return {};
}

Routine BlockSlider::Co_SlowDown()
{
    NotBuiltYet();
    // Makes the function a coroutine: the `Routine` comes from its promise, and no return
    // statement may stand here.
    co_return;
}
