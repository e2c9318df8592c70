/*
 * Answers questions about days and times by moving UTC stamps nine hours ahead and comparing the
 * resulting dates. GetDateTimeNowTimeZone supplies the current moment from the server's clock, so
 * the device's clock plays no part. Both sides of a comparison have to carry the offset, or days
 * would change at the wrong hour.
 */
#include "foundation/helpers/TimeUtil.h"
#include "base/Log.h"
#include "engine/files/Preferences.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"

constexpr double DAY = 86'400'000;

bool TimeUtil::CanShowDailyLineTimeZone(PrefEventLabel inLabel)
{
    // Only reads the preference. The answer stays true until a stamp of today is stored under the
    // label's name.
    const std::string last = Preferences::GetText(NameOf(inLabel));
    // Dates with "/" come from an early version that kept no stamps.
    return ExtensionMethod::IsNullOrEmpty(last) || last.find('/') != std::string::npos || !IsToday(last);
}

DateTime TimeUtil::GetDate(std::string_view inText)
{
    const auto date = DateTime::ParseExact(inText);
    if (!date)
        throw std::invalid_argument("No date: " + std::string(inText));
    return *date;
}

DateTime TimeUtil::GetDateTimeNowTimeZone(double inStamp)
{
    return DateTime::FromUnixMilliseconds(inStamp < 0 ? Services.ServerNow() : inStamp) + TIME_ZONE_OFFSET;
}

bool TimeUtil::IsPassedTime(std::string_view inTarget, double inStamp)
{
    // The target text is taken as server time already, so no offset is added to it. The very
    // moment of the target counts as passed.
    return GetDateTimeNowTimeZone(inStamp) >= GetDate(inTarget);
}

bool TimeUtil::IsTheSameDay(DateTime inA, DateTime inB)
{
    return inA.Midnight() == inB.Midnight();
}

bool TimeUtil::IsToday(std::string_view inStamp)
{
    const auto stamp = Text::ToDouble(inStamp);
    return stamp &&
           IsTheSameDay(DateTime::FromUnixMilliseconds(*stamp) + TIME_ZONE_OFFSET, GetDateTimeNowTimeZone());
}

bool TimeUtil::IsTodayOrAfter(double inStamp)
{
    // Compares with the start of today, so a stamp from earlier today passes, as does one in the
    // future.
    return DateTime::FromUnixMilliseconds(inStamp) + TIME_ZONE_OFFSET >= GetDateTimeNowTimeZone().Midnight();
}

bool TimeUtil::IsHappenedWithinResetTime(double inStamp, int inResetHour)
{
    const DateTime now = GetDateTimeNowTimeZone();
    const DateTime happened = DateTime::FromUnixMilliseconds(inStamp) + TIME_ZONE_OFFSET;
    // The first guess is the reset on the day of the event. With hour 5, something that happened
    // at 03:00 lasts until 05:00 that day.
    DateTime reset = happened.Midnight() + std::chrono::hours(inResetHour);
    Log::Info(Text::Format("[Happend at] {0}\n[Reset at] {1}\n[current date] {2}", happened.ToText(),
                           reset.ToText(), now.ToText()));
    // From the reset hour on, the next reset is tomorrow's: 06:00 lasts until 05:00 of the next
    // day. An event at exactly 05:00 also gets the full 24 hours.
    if (reset <= happened) {
        reset = reset + 24h;
        Log::Info(Text::Format("[Add 24h to Reset date] {0}", reset.ToText()));
    }
    const bool isWithin = now < reset;
    Log::Info(
        Text::Format("[Is Happened] {0} ([now] {1} < [reset] {2}", isWithin, now.ToText(), reset.ToText()));
    return isWithin;
}

int TimeUtil::WeekOfTheYear()
{
    return GetDateTimeNowTimeZone().WeekOfYear();
}

std::string TimeUtil::GetDayTimeStampTodayTimeZone()
{
    // The offset is already in the date, so the number goes up at midnight of the server's day,
    // which is 15:00 UTC.
    return std::to_string((GetDateTimeNowTimeZone() - DateTime(1970, 1, 1)) / 24h);
}

double TimeUtil::GetFullTimeStamp(double inDays)
{
    return inDays * DAY;
}
std::string TimeUtil::GetFullTimeStamp(std::string_view inDays)
{
    return Text::FromNumber(GetFullTimeStamp(ExtensionMethod::DoubleValue(inDays)));
}

std::string_view TimeUtil::RemoveStaringZero(std::string_view inText)
{
    // "00" becomes "0", and a lone "0" becomes empty.
    return inText.substr(inText.starts_with('0') ? 1 : 0);
}
