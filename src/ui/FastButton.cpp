/*
 * A press starts a routine that clicks a frame later; dropped presses do not move _clickedAt, so
 * presses at 10.0, 10.3 and 10.6 seconds click for the first and last.
 */
#include "ui/FastButton.h"
#include "engine/Clock.h"

COMPONENT(FastButton);

void FastButton::OnPointerDown(const Pointer& inPointer)
{
    Button::OnPointerDown(inPointer);
    if (Clock::Real() - _clickedAt < 0.5)
        return;
    StartRoutine(Co_Click());
    _clickedAt = Clock::Real();
}

Routine FastButton::Co_Click()
{
    co_await NextFrame{};
    Click();
}
