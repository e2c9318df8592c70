/*
 * Measures how long the player has been idle and calls back at multiples of the registered times.
 * Each different time has one entry, which AdvancedTime compares with the time since the last
 * interaction. It does so only between InitStartTime and Clear.
 */
#include "puzzle/session/InGamePassedTimeManager.h"
#include "engine/Clock.h"

InGamePassedTimeManager& InGamePassedTimeManager::It()
{
    static InGamePassedTimeManager manager;
    return manager;
}

void InGamePassedTimeManager::InitStartTime()
{
    _isRunning = true;
    _startTime = Clock::Now();
    ResetInteractedTime();
}

void InGamePassedTimeManager::Clear()
{
    _isRunning = false;
    _callbacks.clear();
}

void InGamePassedTimeManager::AdvancedTime()
{
    if (!_isRunning)
        return;
    const double passed = Clock::Now() - _interactedTime;
    for (IdleCallback& each : _callbacks) {
        // With a time of 5 the calls come after 5, 10 and 15 idle seconds. If the player then
        // moves, the next comes after 5 again, but as callCount is 4 by then, the one after it
        // waits until 25.
        const double due = each.isCalled ? double(each.time) * (each.callCount + 1) : each.time;
        if (passed < due)
            continue;
        each.isCalled = true;
        ++each.callCount;
        each.callbacks();
    }
}

void InGamePassedTimeManager::ResetInteractedTime()
{
    _interactedTime = Clock::Now();
    for (IdleCallback& each : _callbacks)
        each.isCalled = false;
}

float InGamePassedTimeManager::GetPassedInteractedTime() const
{
    return float(Clock::Now() - _interactedTime);
}

float InGamePassedTimeManager::GetPassedTimeFromStart() const
{
    return float(Clock::Now() - _startTime);
}

void InGamePassedTimeManager::AddInteractedCallback(float inTime, Callback<> inCallback)
{
    // Times are compared exactly, so removing a callback takes the very value it was added with.
    auto found = std::ranges::find(_callbacks, inTime, &IdleCallback::time);
    if (found == _callbacks.end())
        found = _callbacks.insert(found, {inTime});
    found->callbacks.Add(std::move(inCallback));
}

void InGamePassedTimeManager::DeleteInteractedCallback(float inTime, const Callback<>& inCallback)
{
    const auto found = std::ranges::find(_callbacks, inTime, &IdleCallback::time);
    if (found == _callbacks.end())
        return;
    // An entry goes with its last callback, and its callCount with it: the same time added later
    // counts from 0.
    found->callbacks.Remove(inCallback);
    if (found->callbacks.IsEmpty())
        _callbacks.erase(found);
}
