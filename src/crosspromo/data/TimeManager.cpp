#include "crosspromo/data/TimeManager.h"
#include "engine/Clock.h"

namespace CrossPromotion {
namespace {
/// The server's last word, and what the device's two clocks said when it came.
struct {
    double stm = 0;
    DateTime tm;
    double pssdtm = 0;
} LAST;
} // namespace

void TimeManager::SetServerTimeStamp(double inMilliseconds)
{
    // No date lies beyond the year 9999; a server that says so has said nothing.
    LAST.stm = inMilliseconds > 0 && inMilliseconds < 2.5e14 ? inMilliseconds : 0;
}

void TimeManager::OnServerTmChanged()
{
    LAST.tm = DateTime::UtcNow();
    LAST.pssdtm = Clock::Real();
}

DateTime TimeManager::GetUtcNow()
{
    if (LAST.stm == 0)
        return DateTime::UtcNow();
    const double onTheWall = (DateTime::UtcNow() - LAST.tm) / 1.0ms,
                 real = (Clock::Real() - LAST.pssdtm) * 1000;
    return GetTimeFromUnixTimeStamp(LAST.stm + std::max(0.0, std::min(onTheWall, real)));
}

DateTime TimeManager::GetServerLocalNow()
{
    return GetUtcNow() + 9h;
}

DateTime TimeManager::GetTimeFromUnixTimeStamp(double inMilliseconds)
{
    return DateTime::FromUnixMilliseconds(inMilliseconds);
}
} // namespace CrossPromotion
