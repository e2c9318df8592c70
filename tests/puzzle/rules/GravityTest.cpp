#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/rules/BlockSlidingChecker.h"
#include "puzzle/rules/TestBoard.h"
#include "puzzle/rules/UnslidableBlockManager.h"
#include <gtest/gtest.h>

using namespace EDirection;
using Indice = std::vector<int>;

TEST(Gravity, CellsAreFedStraightFirst)
{
    PlainLevel level;
    auto& gravity = GravityManager::It();
    EXPECT_EQ(gravity.GetAdjacentSlidableIndice(12), (Indice{1, 2, 0}));
    EXPECT_EQ(gravity.GetAdjacentSlidableIndice(11), (Indice{0, 1}));
    EXPECT_EQ(gravity.GetAdjacentSlidableIndice(5), (Indice{1005}));
    EXPECT_EQ(gravity.GetSlidableIndexDirectly(12), 1);
    EXPECT_EQ(gravity.GetSlidableIndexDirectly(5), -1);
}

// Two streams meet in the middle row: down from above, up from below.
TEST(Gravity, StreamsEndWhereTheyAreToldTo)
{
    PlainLevel level;
    for (int index = 0; index < CELL_COUNT; ++index)
        level.level.GravityDatas[index] = index < 44 ? BOTTOM : index < 55 ? END_POINT_BOTTOM : TOP;
    level.Begin();
    auto& gravity = GravityManager::It();
    EXPECT_EQ(gravity.GetAdjacentSlidableIndice(49), (Indice{38, 60, 39, 37}));
    EXPECT_EQ(gravity.GetNextIndex(38), 49);
    EXPECT_EQ(gravity.GetNextIndex(49), -1);
    EXPECT_EQ(gravity.GetNextIndex(60), 49);
}

TEST(Gravity, EmptiedCellsAreRefilledWhereABlockCanComeAtOnce)
{
    PlainLevel level;
    level.level.BoardDatas[1] = EBoardTileType::NOT_EXIST;
    level.Begin();
    const std::pair<Indice, Indice> CASES[] = {
        {{25, 14, 3}, {3, 25, 14}}, // a column: only the top cell
        {{12, 13}, {13, 12}},       // both are fed by 2, which lies straight above 13
    };
    for (auto [emptied, order] : CASES) {
        GravityManager::It().Sort(emptied);
        EXPECT_EQ(emptied, order);
    }
}

TEST(Gravity, StreamsInACircleHoldNothingUp)
{
    PlainLevel level;
    level.level.BoardDatas.assign(CELL_COUNT, EBoardTileType::NOT_EXIST);
    for (auto [index, direction] : {std::pair(12, RIGHT), {13, BOTTOM}, {24, LEFT}, {23, TOP}}) {
        level.level.BoardDatas[index] = EBoardTileType::NORMAL;
        level.level.GravityDatas[index] = direction;
    }
    level.Begin();
    Indice emptied = {12, 24};
    GravityManager::It().Sort(emptied);
    EXPECT_EQ(emptied, (Indice{12, 24}));
    EXPECT_FALSE(BlockSlidingChecker::HasComingBlockTo(12));
}

TEST(Sliding, BlocksFallStraightElseBesideWhereNoOtherComes)
{
    using enum ESlidingCheckerResult;
    PlainLevel level;
    // Two holes in the top row: nothing comes down beside the block between them.
    level.level.BoardDatas[0] = level.level.BoardDatas[2] = EBoardTileType::NOT_EXIST;
    level.Begin();
    const struct {
        const char* what;
        std::vector<std::string_view> rows;
        int index;
        ESlidingCheckerResult status;
        int next;
    } CASES[] = {
        {"straight", {".1"}, 1, SLIDABLE, 12},
        {"left first", {".1", ".2"}, 1, SLIDABLE, 11},
        {"then right", {".1", "22"}, 1, SLIDABLE, 13},
        {"blocked", {".1", "222"}, 1, NOT_SLIDABLE, -1},
        {"a crate stays", {".W"}, 1, NOT_SLIDABLE, -1},
        {"others come from above the board", {"....1", "....2"}, 4, NOT_SLIDABLE, -1},
    };
    for (const auto& each : CASES) {
        TestBoard board(each.rows);
        const auto result = BlockSlidingChecker::Check(each.index);
        EXPECT_EQ(result.status, each.status) << each.what;
        EXPECT_EQ(result.dstIndex, each.next) << each.what;
    }

    TestBoard board({".1", ".2"});
    board.standing[12].IsRemoving = true;
    EXPECT_EQ(BlockSlidingChecker::Check(1).status, WATING_BY_REMOVING_BLOCK);
    board.Slide(12, 12, 10);
    board.sliding[12].IsRemoving = false;
    EXPECT_EQ(BlockSlidingChecker::Check(1).dstIndex, 11);
}

TEST(Sliding, WarpsLeadOnWhileTheirExitIsFree)
{
    using enum ESlidingCheckerResult;
    PlainLevel level;
    TestBoard board({"", "", "", "", "", "", "", "", "1"});
    board.warp = {88, EDirection4::BOTTOM, 5};
    EXPECT_EQ(BlockSlidingChecker::Check(88).dstIndex, 3088);
    EXPECT_TRUE(BlockSlidingChecker::CanSlide(88, 3088));
    // A block is coming to the cell under the exit: it is still before the warp.
    EXPECT_TRUE(BlockSlidingChecker::HasComingBlockTo(16));

    board.standing[5] = {2, 5};
    EXPECT_EQ(BlockSlidingChecker::Check(88).status, NOT_SLIDABLE);
    EXPECT_FALSE(BlockSlidingChecker::CanSlide(88, 3088));
    board.standing[5].IsRemoving = true;
    EXPECT_EQ(BlockSlidingChecker::Check(88).status, WATING);
}

TEST(Sliding, CratesAreWallsWhereverTheWaterCarriesThem)
{
    UnslidableBlockManager& walls = UnslidableBlockManager::It();
    BlockBoardManager::It().InitialBlockMap = Draw({"1W2"});
    walls.Init();
    EXPECT_TRUE(walls.HasBlockAt(1));
    EXPECT_FALSE(walls.HasBlockAt(2));
    walls.FlowBlocks(Indice{0, 1, 2});
    EXPECT_TRUE(walls.HasBlockAt(2));
    walls.FlowBlocks(Indice{0, 1, 2});
    EXPECT_TRUE(walls.HasBlockAt(0));
    walls.Clear();
    BlockBoardManager::It().Clear();
}
