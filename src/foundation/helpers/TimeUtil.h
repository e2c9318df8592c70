#pragma once
#include "base/DateTime.h"

/// The days of the server, which is nine hours ahead of UTC wherever the player is. Stamps are milliseconds
/// since 1970, UTC.
namespace TimeUtil {
constexpr TimeSpan TIME_ZONE_OFFSET = 9h;
/// There is one zone, whichever is named: in milliseconds, and in hours.
enum class TimeZoneFactor { None, Line, Local, KO_JP };
constexpr double GetTimeZoneOffSet(TimeZoneFactor)
{
    return double(TIME_ZONE_OFFSET / 1ms);
}
constexpr int GetOffsetWithCountryCode(std::string_view)
{
    return int(TIME_ZONE_OFFSET / 1h);
}

/// What is shown once a day; the name is that of the preference that says when it was last.
enum class PrefEventLabel { DailySendHeart, DailyRecommend };
bool CanShowDailyLineTimeZone(PrefEventLabel inLabel);

/// "2019-03-07 05:00:00" and nothing else; throws std::invalid_argument.
DateTime GetDate(std::string_view inText);
/// The server's date and time at a stamp; a negative one means now.
DateTime GetDateTimeNowTimeZone(double inStamp = -1);
/// Whether the server's time at the stamp has reached that date.
bool IsPassedTime(std::string_view inTarget, double inStamp = -1);

bool IsTheSameDay(DateTime inA, DateTime inB);
/// False for a text that is no stamp.
bool IsToday(std::string_view inStamp);
bool IsTodayOrAfter(double inStamp);
/// True as long as the clock has not struck inResetHour since the stamp.
bool IsHappenedWithinResetTime(double inStamp, int inResetHour);

int WeekOfTheYear();
/// The number of today, counted from 1970.
std::string GetDayTimeStampTodayTimeZone();
/// Days as milliseconds.
double GetFullTimeStamp(double inDays);
std::string GetFullTimeStamp(std::string_view inDays);
/// "07": "7". Only one zero goes.
std::string_view RemoveStaringZero(std::string_view inText);
} // namespace TimeUtil

template <> struct EnumNames<TimeUtil::PrefEventLabel> {
    static constexpr std::pair<std::string_view, TimeUtil::PrefEventLabel> NAMES[] = {
        {"DailySendHeart", TimeUtil::PrefEventLabel::DailySendHeart},
        {"DailyRecommend", TimeUtil::PrefEventLabel::DailyRecommend}};
};
