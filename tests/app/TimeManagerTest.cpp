#include "app/services/TimeManager.h"
#include <gtest/gtest.h>

TEST(TimeManager, WritesTimesOfAnyLength)
{
    constexpr std::pair<int, const char*> TIMES[] = {
        {59, "00:00:59"}, {3661, "01:01:01"}, {360000, "100:00:00"}, {-5, "00:00:00"}};
    for (const auto& [seconds, text] : TIMES)
        EXPECT_EQ(TimeManager::GetTimeString(seconds), text);
}
