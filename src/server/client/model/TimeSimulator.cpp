#include "server/client/model/TimeSimulator.h"
#include "engine/Clock.h"
#include "foundation/helpers/TimeUtil.h"

TimeSimulator::TimeSimulator() : _GMT(TimeUtil::TIME_ZONE_OFFSET) {}

void TimeSimulator::Simulate(double inStamp)
{
    latestServerTime = inStamp;
    preTimeSinceUp = Clock::Real();
}

void TimeSimulator::Stop()
{
    if (_isRunning && latestServerTime != 0)
        Simulate(Stamp());
    _isRunning = false;
}

double TimeSimulator::Stamp() const
{
    if (latestServerTime == 0)
        return std::floor(DateTime::UtcNow().UnixMilliseconds());
    return std::floor(latestServerTime + (_isRunning ? (Clock::Real() - preTimeSinceUp) * 1000 : 0));
}
