#include "events/Countdown.h"
#include "app/services/TimeManager.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/helpers/TimeUtil.h"

using ProjectExtensions::Locale;

TimeSpan Countdown::Until(DateTime inEnd)
{
    return inEnd - TimeUtil::GetDateTimeNowTimeZone();
}

int Countdown::SecondsUntil(DateTime inEnd)
{
    return int(std::clamp<int64_t>(Until(inEnd) / 1s, INT32_MIN, INT32_MAX));
}

std::string Countdown::DaysOrClock(DateTime inEnd)
{
    const int64_t days = Until(inEnd) / 24h;
    return days < 1 ? TimeManager::GetTimeString(SecondsUntil(inEnd))
                    : Text::Format("{0}{1} {2}", days, Locale("TIME_DAY"), Locale("TIME_LEFT"));
}
