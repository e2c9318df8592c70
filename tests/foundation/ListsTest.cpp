/*
 * Checks reading number lists from texts and writing them back, random orders, stage names and
 * resource paths. The tests share no state, and a random order is sorted before it is compared.
 */
#include "foundation/helpers/ArrayUtil.h"
#include "foundation/helpers/RandomUtil.h"
#include "foundation/helpers/StringHelper.h"
#include "foundation/settings/ResourceName.h"
#include "foundation/settings/ResourcePath.h"
#include <gtest/gtest.h>

TEST(Lists, NumbersAreReadFromTexts)
{
    using List = std::vector<int>;
    EXPECT_EQ(StringHelper::StringToList("1,2,3", ','), (List{1, 2, 3}));
    EXPECT_EQ(StringHelper::StringToList("14, 13,", ','), (List{14, 13}));
    EXPECT_EQ(StringHelper::StringToList("", ','), List());
    // Both arms of the conditional are an optional without a value, so all five texts must give no
    // list. One separator at the end is allowed, as in "14, 13,", but an empty part before it is
    // not; an empty text gives an empty list instead.
    for (const char* text : {"1,,2", "1,a", ",", ",1", "1,,"})
        EXPECT_EQ(StringHelper::StringToList(text, ','),
                  text == std::string(",") ? std::nullopt : std::optional<List>())
            << text;
}

TEST(Lists, AndWrittenAsTexts)
{
    EXPECT_EQ(StringHelper::ListToString(std::vector{1, 2, 3}, "|"), "1|2|3");
    EXPECT_EQ(ArrayUtil::ListToString(std::vector<std::string>{"a", "b"}), "a, b");
    EXPECT_EQ(ArrayUtil::ArrayToString(std::vector{1, 2, 3, 4, 5, 6}, 2, 3), "1,2,3,4,5,6");
    EXPECT_EQ(StringHelper::TrimQuotation("\"a"), "a");
}

TEST(Lists, RandomOrderHoldsEveryNumberOnce)
{
    // The upper bound is left out: 3 to 9 gives six numbers, and equal bounds give none.
    std::vector<int> list = RandomUtil::GetIntList(3, 9);
    std::sort(list.begin(), list.end());
    EXPECT_EQ(list, (std::vector{3, 4, 5, 6, 7, 8}));
    EXPECT_TRUE(RandomUtil::GetIntList(3, 3).empty());
}

TEST(Names, StagesAndResources)
{
    EXPECT_EQ(ResourceName::GetStageID(12), "STAGE_12");
    EXPECT_EQ(ResourceName::GetReverseStageID("STAGE_7"), 7);
    EXPECT_EQ(ResourceName::GetReverseStageID("7"), 7);
    // A foreign prefix gives 0, while a bare number is accepted.
    EXPECT_EQ(ResourceName::GetReverseStageID("EVENT_7"), 0);
    EXPECT_EQ(ResourcePath::GetPath(EResourceType::IMAGE, ESceneType::WORLD_MAP, "hut"),
              "Image/WorldMap/hut");
    EXPECT_EQ(ResourcePath::GetPath(EResourceType(9), ESceneType::UI, "hut"), "UI/hut");
}
