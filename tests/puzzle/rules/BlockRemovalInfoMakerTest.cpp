#include "puzzle/rules/BlockRemovalInfoMaker.h"
#include "base/Random.h"
#include "puzzle/rules/TestBoard.h"
#include <gtest/gtest.h>

using namespace EBlockType;
using BlockRemovalInfoMaker::CreateSpecialRemovalInfoAt;
using Indice = std::vector<int>;

namespace {
const std::vector<std::string_view> FULL(9, "12345123451");
constexpr int MIDDLE = 4 * COLUMN_COUNT + 5;
} // namespace

TEST(SpecialBlocks, FireWithTheirOwnRangeAndSpeed)
{
    PlainLevel level;
    TestBoard board(FULL);
    const struct {
        int block, source;
        size_t cells;
        int farCell;
        float secondsToIt;
    } CASES[] = {
        {SPECIAL_MATCH_4_V, 5, 9, 93, 0.16f},      {SPECIAL_MATCH_4_H, 0, 11, 10, 0.2f},
        {SPECIAL_MATCH_LT, MIDDLE, 21, 27, 0.15f}, {SPECIAL_MATCH_LT, MIDDLE, 21, 37, 0.1f},
        {SPECIAL_MATCH_LT, 0, 8, 22, 0.15f},       {SPECIAL_MATCH_6, MIDDLE, 37, 16, 0.45f},
        {SPECIAL_CROSS, MIDDLE, 5, 48, 0.15f},     {SPECIAL_CLEANER_BOMB, MIDDLE, 21, 27, 0.3f},
        {SPECIAL_CRABOO, 0, 19, 10, 0.2f},         {SPECIAL_SKUNK, MIDDLE, 45, 16, 0.45f},
    };
    for (const auto& each : CASES) {
        const auto info = CreateSpecialRemovalInfoAt(each.source, each.block);
        ASSERT_TRUE(info) << each.block;
        EXPECT_EQ(info->Indice.size(), each.cells) << each.block;
        EXPECT_EQ(info->GetDelayTimeAt(each.source), 0) << each.block;
        EXPECT_NEAR(info->GetDelayTimeAt(each.farCell), each.secondsToIt, 1e-5) << each.block;
    }
    EXPECT_EQ(BlockRemovalInfoMaker::CreateAllBlockRemovalInfo(0).Indice.size(), CELL_COUNT);
    for (int type : {SPECIAL_MATCH_5_V, SPECIAL_MATCH_7, NORMAL_RED})
        EXPECT_FALSE(CreateSpecialRemovalInfoAt(MIDDLE, type)) << type;
}

// Other special blocks in the way stay in the range, so that they fire as well.
TEST(SpecialBlocks, BlastsSpareWhatTheyCannotRemove)
{
    PlainLevel level;
    level.level.ObstacleData.Edit().AddObstacle(7, EObstacleType::PRETZEL_LV_1);
    TestBoard board({"H1VBRCDRW."});
    EXPECT_EQ(CreateSpecialRemovalInfoAt(0, SPECIAL_MATCH_4_H)->Indice, (Indice{0, 1, 2, 3, 7, 8}));
}

TEST(Rainbow, TakesItsPartnersColourOneByOneAndItselfLast)
{
    PlainLevel level;
    TestBoard board({"R21", "2.2"});
    const auto info = BlockRemovalInfoMaker::CreateSpecialRemovalInfo(0, 1);
    ASSERT_TRUE(info);
    EXPECT_EQ(info->Indice, (Indice{1, 11, 13, 0}));
    EXPECT_NEAR(info->GetDelayTimeAt(13), 0.4, 1e-5);
    EXPECT_NEAR(info->GetDelayTimeAt(0), 0.6, 1e-5);
}

TEST(Rainbow, HitByABlastLeavesOutTheRarestAndTheMostFrequentColour)
{
    PlainLevel level;
    const struct {
        std::vector<std::string_view> rows;
        std::vector<Indice> possible;
    } CASES[] = {
        {{"R1", "22", "333"}, {{11, 12, 0}}},
        {{"R.1122"}, {{4, 5, 0}}},
        {{"R111"}, {{0}}},
        {{"R1", "22", "33", "444"}, {{11, 12, 0}, {22, 23, 0}}},
    };
    for (const auto& each : CASES)
        for (int seed = 0; seed < 8; ++seed) {
            TestBoard board(each.rows);
            Random::Seed(seed);
            const auto info = BlockRemovalInfoMaker::GetRandomBlockRemovalInfoBySpecialBlock(0);
            ASSERT_TRUE(info);
            EXPECT_TRUE(std::ranges::count(each.possible, info->Indice)) << each.rows[0];
        }
}
