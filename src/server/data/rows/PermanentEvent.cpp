/*
 * Tells whether a recurring event runs at a given time: the weekday, the range of dates and the
 * hours all have to fit. The hours are clock texts, which `ConvertToCurrentTime` places on real
 * days around the current time.
 */
#include "server/data/rows/PermanentEvent.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/TimeUtil.h"
#include "server/data/records/ServerDate.h"

using ServerStatics::PermanentEvent;

DateTime PermanentEvent::start_date() const
{
    // The default value stands for no date; `CheckEnabledDate` refuses a start that equals it.
    return _startDate.empty() ? DateTime() : ServerDate(_startDate).value_or(DateTime());
}

DateTime PermanentEvent::end_date() const
{
    return _endDate.empty() ? DateTime() : ServerDate(_endDate).value_or(DateTime());
}

// Sunday is 0: day 0 gives 1, a Monday, and day 6 gives 7 % 7 = 0.
bool PermanentEvent::CheckWeek(DateTime inTime) const
{
    // The first day of all was a Monday.
    const int day = int((inTime.SinceYearOne() / 24h + 1) % 7);
    const auto isDay = [=](const std::string& inDay) { return ExtensionMethod::IntValue(inDay) == day; };
    return !week_days.empty() && std::ranges::any_of(Text::Split(week_days, ','), isDay);
}

bool PermanentEvent::CheckEnabled(DateTime inTime, const std::string& inStart, const std::string& inEnd) const
{
    return CheckWeek(inTime) && CheckEnabledDate(inTime) && CheckTime(inTime, inStart, inEnd);
}

bool PermanentEvent::CheckTime(DateTime inTime, const std::string& inStart, const std::string& inEnd)
{
    // Equal texts pass before they are read, so they set no limit whatever they say.
    if (inStart == inEnd)
        return true;
    const auto [start, end] = Today(inStart, inEnd);
    return start <= inTime && inTime <= end;
}

std::pair<DateTime, DateTime> PermanentEvent::Today(const std::string& inStart, const std::string& inEnd)
{
    return ConvertToCurrentTime(TimeUtil::GetDateTimeNowTimeZone(), inStart, inEnd);
}

std::pair<DateTime, DateTime> PermanentEvent::ConvertToCurrentTime(DateTime inNow, const std::string& inStart,
                                                                   const std::string& inEnd)
{
    const auto at = [&](const std::string& inClock) {
        return ServerDate(inNow.ToText("yyyy-MM-dd ") + inClock);
    };
    const auto start = at(inStart), end = at(inEnd);
    if (!start || !end)
        return {};
    // For "22:00:00" to "02:00:00", 01:00 still belongs to the window that began yesterday, while
    // 15:00 gets the one from tonight to tomorrow.
    if (*end < *start && inNow.Hour() <= 11)
        return {*start - 24h, *end};
    // Equal clocks also move the end by a day, which gives a full 24 hours instead of none.
    return {*start, *end <= *start ? *end + 24h : *end};
}
