#include "base/Random.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/rules/TestBoard.h"
#include <gtest/gtest.h>

using namespace EDirection;

namespace {
std::vector<int> NextTypes(int inPlantIndex, int inIndex, int inCount)
{
    std::vector<int> types;
    for (int i = 0; i < inCount; ++i)
        types.push_back(BlockPlantManager::It().GetNewBlockTypeAtPlant(inPlantIndex, inIndex));
    return types;
}
} // namespace

TEST(Spawners, MakeTheirBlocksOverAndOver)
{
    PlainLevel level;
    level.level.BoardDatas[24] = EBoardTileType::NOT_EXIST;
    level.level.BlockPlantData = {};
    for (const BlockPlantData& spawner :
         {BlockPlantData{1003, BOTTOM, {101, 1}}, {1004, LEFT, {2}}, {24, BOTTOM, {3}}, {24, RIGHT, {4, 5}}})
        level.level.AddBlockPlantData(spawner);
    level.Begin();
    EXPECT_EQ(NextTypes(1003, 3, 4), (std::vector{101, 1, 101, 1}));
    // A list for another direction than into the board is never used.
    EXPECT_EQ(NextTypes(1004, 4, 2), (std::vector{0, 0}));
    // A spawner on a cell has one list for each neighbour that it feeds.
    EXPECT_EQ(NextTypes(24, 35, 2), (std::vector{3, 3}));
    EXPECT_EQ(NextTypes(24, 25, 3), (std::vector{4, 5, 4}));
    EXPECT_TRUE(GravityManager::It().CanSlideTo(24, 25));
    EXPECT_FALSE(GravityManager::It().CanSlideTo(24, 23));
    EXPECT_TRUE(BlockPlantManager::It().IsCradleIndex(35));
    EXPECT_FALSE(BlockPlantManager::It().IsCradleIndex(25));
}

TEST(Spawners, FillOnlyFreeCellsThatAwaitNoBlock)
{
    PlainLevel level;
    level.level.BoardDatas[3] = EBoardTileType::NOT_EXIST;
    level.Begin();
    TestBoard board({"12..3333333", "4"});
    board.standing[0] = {};
    board.Slide(11, 0, 5);
    BlockPlantManager::It().FillEmptyTile();
    EXPECT_EQ(board.spawned, (std::vector<std::array<int, 3>>{{1002, 0, 2}}));
}

// A level may want up to eight popcorn blocks on the board: one with each move, a few more with luck, and any
// number in the last moves.
TEST(Spawners, SpreadWantedBlocksOverTheMoves)
{
    PlainLevel level;
    level.level.MissionData.Edit().SetMaxBlockCount(EBlockType::POPCORN, 8);
    const auto countInOneMove = [](int inTries) {
        int count = 0;
        for (int i = 0; i < inTries; ++i)
            count += BlockPlantManager::It().ChooseRandomBlockType(1003) == EBlockType::POPCORN;
        return count;
    };
    Random::Seed(1);
    EXPECT_EQ(countInOneMove(1), 1);
    EXPECT_EQ(countInOneMove(100), 3);
    MissionManager::It().UpdateTurn();
    EXPECT_EQ(countInOneMove(1), 1);
    MissionManager::It().SetRemainTurn(4);
    EXPECT_EQ(countInOneMove(100), 100);

    TestBoard full({"PPPPPPPP"});
    EXPECT_EQ(countInOneMove(1), 0);
}
