#include "ui/FastButton.h"
#include "engine/Clock.h"

COMPONENT(FastButton);

void FastButton::OnPointerDown(const Pointer& inPointer)
{
    Button::OnPointerDown(inPointer);
    if (Clock::Real() - sec < 0.5)
        return;
    StartRoutine(Co_Click());
    sec = Clock::Real();
}

Routine FastButton::Co_Click()
{
    co_await NextFrame{};
    Click();
}
