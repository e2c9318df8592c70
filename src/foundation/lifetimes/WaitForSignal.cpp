/*
 * Polls a flag once a frame until it is raised or the time is up.
 */
#include "foundation/lifetimes/WaitForSignal.h"
#include "engine/Clock.h"

Routine WaitForSignal::Wait(float inTimeout)
{
    float elapsed = 0;
    while (!_signal && (inTimeout <= 0 || elapsed <= inTimeout)) {
        co_await NextFrame{};
        elapsed += Clock::Delta();
    }
    _signal = false;
}
