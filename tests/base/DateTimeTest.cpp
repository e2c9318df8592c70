#include "base/DateTime.h"
#include <gtest/gtest.h>

TEST(DateTime, GeneralFormsAreRead)
{
    const DateTime time(2019, 3, 7, 5, 0, 0);
    for (const char* text : {"2019-03-07 05:00:00", "2019-3-7 5:00:00", "2019-3-7 05:00",
                             "2019/03/07 05:00:00", " 2019-03-07T05:00:00 ", "2019-03-07 05:00:00.000"})
        EXPECT_EQ(DateTime::Parse(text), time) << text;
    EXPECT_EQ(DateTime::Parse("2019-03-07"), time.Midnight());
    for (const char* text :
         {"", "now", "2019", "2019-13-01", "2019-02-29", "2019-03-07 24:00:00", "2019-03-07 5",
          "2019-03-07 05:00:00 x", "2019-03-07 05:00:00.", "-1-1-1", "0-1-1"})
        EXPECT_EQ(DateTime::Parse(text), std::nullopt) << text;
}

TEST(DateTime, ExactFormTakesNothingElse)
{
    EXPECT_EQ(DateTime::ParseExact("2020-02-29 23:59:58"), DateTime(2020, 2, 29, 23, 59, 58));
    EXPECT_EQ(DateTime::ParseExact("31.12", "dd.MM"), DateTime(1, 12, 31));
    for (const char* text :
         {"2019-3-7 05:00:00", "2019/03/07 05:00:00", "2019-03-07 05:00", "2019-03-07 05:0 :00"})
        EXPECT_EQ(DateTime::ParseExact(text), std::nullopt) << text;
}

TEST(DateTime, IsWrittenInAnyForm)
{
    const DateTime time(2019, 3, 7, 5, 4, 9);
    EXPECT_EQ(time.ToText(), "2019-03-07 05:04:09");
    EXPECT_EQ(time.ToText("MM.dd"), "03.07");
    EXPECT_EQ(time.ToText("yyyy-MM-dd-HH-mm-ss"), "2019-03-07-05-04-09");
}

TEST(DateTime, CalendarArithmetic)
{
    const DateTime newYearsEve(2019, 12, 31, 23, 59, 59);
    EXPECT_EQ(newYearsEve + 1s, DateTime(2020, 1, 1));
    EXPECT_EQ(newYearsEve.DayOfYear(), 365);
    EXPECT_EQ(DateTime(2019, 3, 7, 29), DateTime(2019, 3, 8, 5));
    // 2019 began on a Tuesday.
    EXPECT_EQ(DateTime(2019, 1, 6).WeekOfYear(), 1);
    EXPECT_EQ(DateTime(2019, 1, 7).WeekOfYear(), 2);
    EXPECT_EQ(newYearsEve.WeekOfYear(), 53);
}

TEST(DateTime, UnixStampsAndTicks)
{
    const DateTime time(2019, 3, 7, 15, 0, 0);
    EXPECT_EQ(time.UnixMilliseconds(), 1551970800000.0);
    EXPECT_EQ(DateTime::FromUnixMilliseconds(1551970800000.0), time);
    EXPECT_EQ(DateTime(1970, 1, 1).SinceYearOne().count(), 621355968000000000);
    for (const double wild : {1e300, -1e300, double(NAN)})
        EXPECT_GE(DateTime::FromUnixMilliseconds(wild).Year(), 1);
}

TEST(DateTime, RecordsKeepFractionsOfASecond)
{
    for (const int ticks : {0, 1, 1'000'000, 9'999'999}) {
        const DateTime time = DateTime(2019, 3, 7, 5) + TimeSpan(ticks);
        EXPECT_EQ(FromJson<DateTime>(ToJson(time)), time);
    }
}
