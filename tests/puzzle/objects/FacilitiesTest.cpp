#include "puzzle/board/ObstacleLayer.h"
#include "puzzle/objects/FacilityManager.h"
#include "puzzle/objects/ThingStage.h"
#include "puzzle/rules/UnslidableBlockManager.h"
#include "puzzle/sliding/BlockSlidingManager.h"

using namespace EBlockType;

// ---- Pretzels

TEST(Pretzel, TakesTheHitsAndThenLetsItsBlockFall)
{
    ThingStage stage({"12", "34"});
    stage.level.BlockDatas[11] = -1;
    stage.Pretzel(0, EObstacleType::PRETZEL_LV_2);
    stage.Pretzel(1, EObstacleType::PRETZEL_LV_1);
    stage.Restart();
    stage.Swipe(12, EDirection::TOP);
    stage.Hit(0);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.TypesAt({0, 1, 11}), Cells({1, 2, -1}));

    stage.Hit(0);
    EXPECT_FALSE(LayerManager::It().ObstacleLayer->HasPretzelAt(0));
    stage.Run(0.25f);
    EXPECT_EQ(stage.TypeAt(0), 1);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.TypesAt({0, 11}), Cells({-1, 1}));
}

// ---- Warps

TEST(Warp, BringsBlocksOverTheGapInTheirOrder)
{
    // Into a hole, and in from above the board.
    for (const auto& [destination, first] : {std::pair(27, 38), {1005, 5}}) {
        ThingStage stage({"1", "2", "3"});
        for (int index : {first, first + 11}) {
            stage.level.BoardDatas[index] = EBoardTileType::NORMAL;
            stage.level.BlockDatas[index] = 4;
        }
        stage.Warp(22, destination);
        stage.Restart();
        stage.Hit(first);
        stage.Hit(first + 11);
        stage.RunUntilSettled();
        EXPECT_EQ(stage.TypesAt({0, 11, 22, first, first + 11}), Cells({-1, -1, 1, 2, 3}));
    }
}

TEST(Warp, TakesNoBlockThatAPretzelHoldsOrForAnExitThatIsTaken)
{
    ThingStage stage({"1 2 3", "", "4 5 1"});
    stage.Warp(0, 11);
    stage.Warp(2, 13);
    stage.Warp(4, 15);
    stage.Pretzel(0, EObstacleType::PRETZEL_LV_1);
    stage.Gully({26});
    stage.Restart();
    stage.Hit(22);
    BlockSlidingManager::It().SlideBlockTo(24, 0);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.TypesAt({0, 2, 4, 22, 24, 26}), Cells({1, 2, 3, -1, 5, -1}));

    stage.Hit(0);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.TypesAt({0, 22}), Cells({-1, 1}));
}

TEST(Warp, TakesABlockThatRollsBackToItOnceInAMove)
{
    ThingStage stage({"", "12", "34"});
    stage.level.BlockDatas[23] = WOOD_LV_1;
    stage.level.BoardDatas[11] = EBoardTileType::NOT_EXIST;
    stage.Warp(22, 1);
    stage.Restart();
    stage.Hit(12);
    for (int move = 0; move < 2; ++move) {
        stage.Pass();
        stage.RunUntilSettled();
        EXPECT_EQ(stage.TypesAt({12, 22}), Cells({-1, 3}));
    }
}

// ---- Drones

TEST(Drone, ItsBlockKeepsTheCellThatAnotherHasJustLeft)
{
    ThingStage stage({"1", "2", "3"});
    stage.Hit(22);
    while (stage.At(11))
        FrameLoop::Step();
    LayerManager::It().BlockLayer->ChangeBlock(11, SPECIAL_MATCH_LT);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.TypesAt({0, 11, 22}), Cells({1, SPECIAL_MATCH_LT, 2}));
}

// A block that came sooner would be taken off the board in place of the one that bursts.
TEST(Drone, TheNextBlockWaitsUntilTheOneThatItPutDownHasBurst)
{
    ThingStage stage({"1", "2", "3"});
    stage.Hit(22);
    while (stage.At(11))
        FrameLoop::Step();
    LayerManager::It().BlockLayer->ChangeBlock(11, 4);
    stage.Hit(11);
    stage.Run(0.2f);
    EXPECT_FALSE(BlockSlidingManager::It().HasBlockMovingTo(11));
    stage.RunUntilSettled();
    EXPECT_EQ(stage.TypesAt({11, 22}), Cells({1, 2}));
}

// The pretzel would lie over an empty cell for ever.
TEST(Drone, LeavesNoPretzelBehind)
{
    ThingStage stage({"5 1 2", "1"});
    stage.Drone({.Index = 11, .BlockType = 1, .BlockCount = 1, .DropIndex = 4, .DropBlockType = 3});
    stage.Pretzel(11, EObstacleType::PRETZEL_LV_2);
    stage.Restart();
    stage.Hit(2);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.TypesAt({0, 11, 4}), Cells({-1, 5, 3}));
}

TEST(Drone, CollectsItsColourAndDropsItsBlock)
{
    ThingStage stage({"1 1 1 1 2 3", "  4"});
    stage.Drone(
        {.Index = 13, .BlockType = 1, .BlockCount = 2, .DropIndex = 8, .DropBlockType = SPECIAL_MATCH_LT});
    stage.level.BlockDatas[2] = 5;
    stage.Restart();
    stage.Hit(0);
    stage.Hit(10);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.TypeAt(13), DRONE_1);

    stage.Hit(4);
    stage.Hit(6);
    EXPECT_TRUE(FacilityManager::It().HasFlyingDrone());
    stage.Run(1.8f);
    EXPECT_FALSE(FacilityManager::It().CanSwapAt(8));
    stage.RunUntilSettled();
    EXPECT_EQ(stage.TypesAt({2, 13, 8}), Cells({-1, 5, SPECIAL_MATCH_LT}));
    EXPECT_TRUE(FacilityManager::It().CanSwapAt(8));
}

TEST(Drone, KeepsItsDropCellFromSwapsUntilItsBlockIsDown)
{
    ThingStage stage({"1 2 3"});
    stage.Drone({.Index = 4, .BlockType = 1, .BlockCount = 1, .DropIndex = 2, .DropBlockType = 5});
    stage.Restart();
    const FacilityManager& facilities = FacilityManager::It();
    stage.Hit(0);
    while (facilities.CheckTouchable())
        FrameLoop::Step();
    // A blast reaches the cell before the drone lets go.
    stage.Run(0.1f);
    stage.Hit(2);
    while (!facilities.CheckTouchable())
        FrameLoop::Step();
    EXPECT_EQ(stage.TypeAt(2), 2);
    EXPECT_FALSE(facilities.CanSwapAt(2));
    stage.RunUntilSettled();
    EXPECT_EQ(stage.TypeAt(2), 5);
    EXPECT_TRUE(facilities.CanSwapAt(2));
}

TEST(Drone, WaitsItsTurnAndLeavesGoalsAlone)
{
    ThingStage stage({"2 3 1 1 1 W"});
    stage.Drone(
        {.Index = 4, .BlockType = 2, .BlockCount = 1, .DropIndex = 10, .DropBlockType = 4, .Order = 1});
    stage.Drone(
        {.Index = 6, .BlockType = 2, .BlockCount = 1, .DropIndex = 10, .DropBlockType = 5, .Order = 0});
    stage.Drone({.Index = 8, .BlockType = 3, .BlockCount = 1, .DropIndex = 10, .DropBlockType = 6});
    stage.Goal(3, 5);
    stage.Restart();
    stage.Hit(0);
    stage.Hit(2);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.TypesAt({4, 6, 8, 10}), Cells({DRONE_2, -1, DRONE_3, 5}));
    EXPECT_FALSE(UnslidableBlockManager::It().HasBlockAt(10)) << "the crate is gone";
}

// The block that becomes the rocket counts, too.
TEST(Drone, CountsAllOfAMatchOfFour)
{
    ThingStage stage({"1121 3 4", "  1"});
    stage.Drone({.Index = 5, .BlockType = 1, .BlockCount = 4, .DropIndex = 7, .DropBlockType = 6});
    stage.Restart();
    stage.Swipe(13, EDirection::TOP);
    stage.Run(1);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.TypesAt({5, 7}), Cells({-1, 6}));
}
