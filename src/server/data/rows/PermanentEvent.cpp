#include "server/data/rows/PermanentEvent.h"
#include "foundation/helpers/TimeUtil.h"
#include "server/data/records/ServerDate.h"

using ServerStatics::PermanentEvent;

DateTime PermanentEvent::start_date() const
{
    return _startDate.empty() ? DateTime() : ServerDate(_startDate).value_or(DateTime());
}

DateTime PermanentEvent::end_date() const
{
    return _endDate.empty() ? DateTime() : ServerDate(_endDate).value_or(DateTime());
}

bool PermanentEvent::CheckWeek(DateTime inTime) const
{
    // The first day of all was a Monday.
    const int day = int((inTime.SinceYearOne() / 24h + 1) % 7);
    return HasWord(week_days, std::to_string(day));
}

bool PermanentEvent::IsOpen(DateTime inTime, const std::string& inStart, const std::string& inEnd) const
{
    if (!CheckWeek(inTime) || !CheckEnabledDate(inTime))
        return false;
    if (inStart == inEnd)
        return true;
    const auto [start, end] = Today(inStart, inEnd);
    return start <= inTime && inTime <= end;
}

std::pair<DateTime, DateTime> PermanentEvent::Today(const std::string& inStart, const std::string& inEnd)
{
    const DateTime now = TimeUtil::GetDateTimeNowTimeZone();
    const auto at = [&](const std::string& inClock) {
        return ServerDate(now.ToText("yyyy-MM-dd ") + inClock);
    };
    const auto start = at(inStart), end = at(inEnd);
    if (!start || !end)
        return {};
    if (*end < *start && now.Hour() <= 11)
        return {*start - 24h, *end};
    return {*start, *end <= *start ? *end + 24h : *end};
}
