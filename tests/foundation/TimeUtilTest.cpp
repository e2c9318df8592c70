/*
 * Checks how the server's time is split into days and resets: whether a stamp is of today, whether
 * a reset lies between two times, and whether a daily notice may be shown again. Each test first
 * fixes Services.ServerNow, which TimeUtil takes as the present. Written times become UTC
 * milliseconds on the way.
 */
#include "foundation/helpers/TimeUtil.h"
#include "base/HeardLog.h"
#include "engine/files/Preferences.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/MRVCommon.h"
#include <gtest/gtest.h>

namespace {
/// The server's clock stands still; times are those of its own zone.
class ServerTime : public testing::Test {
protected:
    // Services is global, so the fixed clock has to go before other tests run.
    ~ServerTime() override { Services = {}; }

    static double Stamp(const char* inTime)
    {
        return MRVCommon::ConvertToUTCTime(TimeUtil::GetDate(inTime)).UnixMilliseconds();
    }
    void Set(const char* inTime)
    {
        Services.ServerNow = [now = Stamp(inTime)] { return now; };
    }
};
} // namespace

TEST_F(ServerTime, ADayEndsAtMidnightInItsZone)
{
    Set("2019-03-07 23:59:59");
    // From 1970-01-01 to 2019-03-07 it is 17962 days. One second later, at midnight, the number
    // rises.
    EXPECT_EQ(TimeUtil::GetDayTimeStampTodayTimeZone(), "17962");
    EXPECT_TRUE(TimeUtil::IsToday(Text::FromNumber(Stamp("2019-03-07 00:00:00"))));
    EXPECT_FALSE(TimeUtil::IsToday(Text::FromNumber(Stamp("2019-03-08 00:00:00"))));
    EXPECT_TRUE(TimeUtil::IsTodayOrAfter(Stamp("2019-03-08 00:00:00")));
    EXPECT_FALSE(TimeUtil::IsTodayOrAfter(Stamp("2019-03-06 23:59:59")));
    EXPECT_FALSE(TimeUtil::IsToday("none"));
    EXPECT_FALSE(TimeUtil::IsPassedTime("2019-03-08 00:00:00"));
    Set("2019-03-08 00:00:00");
    EXPECT_EQ(TimeUtil::GetDayTimeStampTodayTimeZone(), "17963");
    EXPECT_TRUE(TimeUtil::IsPassedTime("2019-03-08 00:00:00"));
    // The time of day is required: a bare date throws and isn't taken as midnight.
    EXPECT_THROW(TimeUtil::IsPassedTime("2019-03-08"), std::invalid_argument);
}

TEST_F(ServerTime, AnEventLastsUntilTheNextReset)
{
    const HeardLog quiet;
    // The events lie on both sides of 05:00. The one at 04:30 is over half an hour later, the one
    // at 05:30 lasts until the next morning, and the second of the reset itself no longer belongs
    // to it.
    const struct {
        const char *happened, *now;
        bool isWithin;
    } CASES[] = {{"2019-03-07 04:30:00", "2019-03-07 04:59:59", true},
                 {"2019-03-07 04:30:00", "2019-03-07 05:00:00", false},
                 {"2019-03-07 05:30:00", "2019-03-08 04:59:59", true},
                 {"2019-03-07 05:30:00", "2019-03-08 05:00:00", false}};
    for (const auto& [happened, now, isWithin] : CASES) {
        Set(now);
        EXPECT_EQ(TimeUtil::IsHappenedWithinResetTime(Stamp(happened), 5), isWithin)
            << happened << " " << now;
        // This asks the opposite question, whether a reset has passed, hence the negation.
        EXPECT_EQ(MRVCommon::PassedResetTime(TimeUtil::GetDate(now), TimeUtil::GetDate(happened), "05:00"),
                  !isWithin);
    }
}

TEST_F(ServerTime, SomeThingsAreShownOnceADay)
{
    Set("2019-03-07 12:00:00");
    const auto canShow = [](const std::string& inLast) {
        Preferences::Set("DailyRecommend", inLast);
        return TimeUtil::CanShowDailyLineTimeZone(TimeUtil::PrefEventLabel::DailyRecommend);
    };
    EXPECT_TRUE(canShow(""));
    // This names the present day, but it isn't a stamp and so doesn't hold the notice back.
    EXPECT_TRUE(canShow("3/7/2019"));
    EXPECT_TRUE(canShow(Text::FromNumber(Stamp("2019-03-06 12:00:00"))));
    // The calendar day decides, not the hours: twelve hours ago is still today.
    EXPECT_FALSE(canShow(Text::FromNumber(Stamp("2019-03-07 00:00:00"))));
}
