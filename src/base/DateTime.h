#pragma once
#include "base/Fields.h"
#include <chrono>

/// A length of time, exact to 100 nanoseconds. The units of std::chrono turn into it: `time + 9h`.
using TimeSpan = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
using namespace std::chrono_literals;

/// A date and time of day. It knows no time zone: which one is meant is the business of who holds it.
class DateTime {
public:
    /// The first moment of the year 1, which stands for no date.
    DateTime() = default;
    explicit DateTime(TimeSpan inSinceYearOne) : _sinceYearOne(inSinceYearOne) {}
    /// Hours beyond a day, and days beyond a month, run on into the next.
    DateTime(int inYear, int inMonth, int inDay, int inHour = 0, int inMinute = 0, int inSecond = 0);
    static DateTime FromUnixMilliseconds(double inMilliseconds);
    /// On the device's clock, in its own zone.
    static DateTime Now();
    static DateTime UtcNow();

    /// "2019-03-07 05:00:00", also without seconds or time, with "/" for "-", and without leading zeros. None
    /// for anything else.
    static std::optional<DateTime> Parse(std::string_view inText);
    /// Only a text of just this form.
    static std::optional<DateTime> ParseExact(std::string_view inText, std::string_view inForm = FORM);
    /// In the form, yyyy, MM, dd, HH, mm and ss stand for the numbers, everything else for itself.
    std::string ToText(std::string_view inForm = FORM) const;
    static constexpr std::string_view FORM = "yyyy-MM-dd HH:mm:ss";

    int Year() const { return int(Calendar().year()); }
    int Month() const { return int(unsigned(Calendar().month())); }
    int Day() const { return int(unsigned(Calendar().day())); }
    int Hour() const { return int(TimeOfDay() / 1h); }
    int Minute() const { return int(TimeOfDay() / 1min % 60); }
    int Second() const { return int(TimeOfDay() / 1s % 60); }
    /// From 1.
    int DayOfYear() const { return int((Midnight() - DateTime(Year(), 1, 1)) / 24h) + 1; }
    /// From 1; weeks begin on Monday, and the first is the one with January 1.
    int WeekOfYear() const;
    DateTime Midnight() const { return *this - TimeOfDay(); }
    TimeSpan TimeOfDay() const { return _sinceYearOne % 24h; }

    TimeSpan SinceYearOne() const { return _sinceYearOne; }
    double UnixMilliseconds() const;

    friend auto operator<=>(DateTime, DateTime) = default;
    friend DateTime operator+(DateTime inTime, TimeSpan inSpan)
    {
        return DateTime(inTime._sinceYearOne + inSpan);
    }
    friend DateTime operator-(DateTime inTime, TimeSpan inSpan)
    {
        return DateTime(inTime._sinceYearOne - inSpan);
    }
    friend TimeSpan operator-(DateTime inA, DateTime inB) { return inA._sinceYearOne - inB._sinceYearOne; }

private:
    std::chrono::year_month_day Calendar() const;

    TimeSpan _sinceYearOne{0};
};

/// Dates in records keep their fractions of a second.
template <> struct TextForm<DateTime> {
    static bool Read(std::string_view inText, DateTime& outValue);
    static std::string Write(DateTime inValue);
};
