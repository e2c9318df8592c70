#include "puzzle/rules/CrossBlockTargetFinder.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/rules/TestBoard.h"
#include <gtest/gtest.h>

namespace {
using namespace EBlockType;

struct Goals : PlainLevel {
    explicit Goals(const std::vector<int>& inKeys)
    {
        for (int key : inKeys)
            level.MissionData.Edit().SetCollectItem(key, 9);
        Begin();
    }
};
} // namespace

TEST(CrossBlockTarget, HelpsTheGoalsMostAndNoneTwice)
{
    const struct {
        const char* what;
        std::vector<int> goals;
        std::string_view row;
        std::vector<int> targets;
    } CASES[] = {
        {"crates, then colours, then the rest", {NORMAL_RED, WOOD_LV_1}, "12W", {2, 1, 0}},
        {"popcorn before colours", {NORMAL_YELLOW, POPCORN}, "31P", {2, 1, 0}},
        {"no rainbow and no drone", {}, "RD1", {2}},
    };
    for (const auto& each : CASES) {
        const Goals goals(each.goals);
        TestBoard board({each.row});
        CrossBlockTargetFinder finder;
        for (int target : each.targets)
            EXPECT_EQ(finder.GetAttackTarget({}).index, target) << each.what;
    }
}

TEST(CrossBlockTarget, OpensTheWayOfABear)
{
    const Goals goals({TRIGGER_BRUMBLE, NORMAL_YELLOW});
    TestBoard board({"121", "12"});
    board.standing[1].Type = TRIGGER_POKKO;
    const CrossBlockTargetInfo target = CrossBlockTargetFinder().GetAttackTarget({});
    EXPECT_EQ(target.index, 12);
    EXPECT_EQ(target.bearIndex, 1);
}

// Ice takes several hits, but others want to be hit as well.
TEST(CrossBlockTarget, IceIsWorthTwoLooksOfAWave)
{
    Goals goals({MissionData::TYPE_BOARD_TILE_DELTA + EBoardTileType::ICE_LV_1});
    goals.level.BoardDatas[0] = EBoardTileType::ICE_LV_5;
    goals.Begin();
    TestBoard board({"12"});
    CrossBlockTargetFinder finder;
    for (int target : {0, 0, 1}) {
        EXPECT_EQ(finder.GetAttackTarget({}).index, target);
        finder.RemoveTarget(target);
    }
    finder.EndWave();
    EXPECT_EQ(finder.GetAttackTarget({}).index, 0);
}
