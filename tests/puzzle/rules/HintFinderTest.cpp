#include "puzzle/rules/HintFinder.h"
#include "puzzle/rules/TestBoard.h"
#include <gtest/gtest.h>

TEST(HintFinder, SuggestsTheMoveWithTheBestMatch)
{
    PlainLevel level;
    const struct {
        const char* what;
        std::vector<std::string_view> rows;
        int target, swap;
        bool isUnique;
    } CASES[] = {
        {"the only move", {"1121"}, 3, 2, true},
        {"a square rather than three", {"1121", "....", "554", "535"}, 35, 34, false},
        {"of two equal ones the first", {"1121", "....", "3343"}, 3, 2, false},
        {"nothing between equal blocks", {"11.1"}, -1, -1, false},
        {"nothing through a crate", {"11W1"}, -1, -1, false},
    };
    for (const auto& each : CASES) {
        HintFinder finder;
        EXPECT_EQ(finder.FindHintBlocks(Draw(each.rows)), each.target >= 0) << each.what;
        EXPECT_EQ(finder.HintInfo().TargetIndex, each.target) << each.what;
        EXPECT_EQ(finder.HintInfo().IndexToSwap, each.swap) << each.what;
        EXPECT_EQ(finder.IsUniqueHint(), each.isUnique) << each.what;
    }
}

TEST(HintFinder, WallsAndPretzelsBarMoves)
{
    // A rainbow needs a colour to be swapped with.
    for (const std::string_view row : {"1121", "..R1"}) {
        PlainLevel level;
        const TypeMap types = Draw({row});
        EXPECT_TRUE(HintFinder().FindHintBlocks(types)) << row;
        level.level.ObstacleData.Edit().StickDatas = {{2, 3}};
        EXPECT_FALSE(HintFinder().FindHintBlocks(types)) << row;
        level.level.ObstacleData.Edit().StickDatas.clear();
        level.level.ObstacleData.Edit().AddObstacle(3, EObstacleType::PRETZEL_LV_1);
        EXPECT_FALSE(HintFinder().FindHintBlocks(types)) << row;
    }
}

TEST(HintFinder, WithoutASwapASpecialBlockCanBeFired)
{
    PlainLevel level;
    level.level.ObstacleData.Edit().AddObstacle(0, EObstacleType::PRETZEL_LV_1);
    const std::pair<std::vector<std::string_view>, int> CASES[] = {
        {{"1V"}, 1}, {{"V1"}, -1}, {{".WR"}, -1}, {{".WRP"}, 2}, {{".WRV"}, 3}};
    for (const auto& [rows, target] : CASES) {
        HintFinder finder;
        EXPECT_EQ(finder.FindHintBlocks(Draw(rows)), target >= 0) << rows[0];
        EXPECT_EQ(finder.HintInfo().TargetIndex, target) << rows[0];
        EXPECT_EQ(finder.HintInfo().IsSpecialBlock, target >= 0) << rows[0];
    }
}
