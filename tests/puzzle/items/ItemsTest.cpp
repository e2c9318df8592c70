#include "foundation/settings/GameConfig.h"
#include "puzzle/TestStage.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/objects/ThingStage.h"
#include "puzzle/session/InGameFlowManager.h"

using namespace GameEnums::EItemType;

namespace {
const std::vector<std::string_view> BLOCKS = {"12132514325", "21213452143", "12132351425", "35142314251"};

/// Items without a player who owns them.
class Items : public testing::Test {
protected:
    Items() { GameConfig::INGAME_TESTER = true; }
    ~Items() override { GameConfig::INGAME_TESTER = false; }

    InGameItemManager& items = InGameItemManager::It();
};
} // namespace

TEST_F(Items, TheAxeTakesOneBlockAndNoMove)
{
    TestStage stage(BLOCKS);
    stage.RunUntilSettled();
    EXPECT_TRUE(items.ActivateItem(INGAME_AX));
    EXPECT_FALSE(items.ActivateItem(INGAME_AX)) << "pressed again, the button puts it away";
    EXPECT_TRUE(items.ActivateItem(INGAME_AX));
    const auto before = stage.Blocks();
    stage.Touch(43);
    // The axe introduces itself first.
    stage.Run(2);
    stage.RunUntilSettled();
    EXPECT_EQ(items.ActiveItem(), InGameItemManager::NO_ITEM);
    EXPECT_EQ(items.GetItemUsedCount(INGAME_AX), 1);
    EXPECT_EQ(stage.MovesLeft(), 20);
    // The column above came down.
    const auto after = stage.Blocks();
    for (int row = 1; row < 4; ++row)
        EXPECT_EQ(after[row][10], before[row - 1][10]);
}

// Moves that were bought make a step of the water due.
TEST_F(Items, TheWaterWaitsForTheAxe)
{
    ThingStage stage;
    stage.Waterway({0, 1});
    stage.level.BlockDatas[0] = 1;
    stage.level.BlockDatas[1] = 2;
    stage.Restart();
    MissionManager::It().SetRemainTurn(stage.MovesLeft() + 5);
    items.ActivateItem(INGAME_AX);
    stage.Touch(0);
    stage.Run(2);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.TypesAt({0, 1}), Cells({2, -1}));
}

TEST_F(Items, AnAxeInTheAirStillWinsWhenTimeRunsOut)
{
    TestStage stage(BLOCKS, 0, [](StageData& ioLevel) {
        ioLevel.BlockDatas[0] = EBlockType::NORMAL_7;
        ioLevel.MissionData.Edit().SetCollectItem(EBlockType::NORMAL_7, 1);
        ioLevel.StageMode = EStageMode::TIME;
        ioLevel.TimeSec = 0.2f;
    });
    items.ActivateItem(INGAME_AX);
    stage.Touch(0);
    stage.Run(4);
    EXPECT_TRUE(MissionManager::It().MissionCleared());
    EXPECT_TRUE(InGameFlowManager::It().IsLastbloop());
    EXPECT_FALSE(MissionManager::It().PopupOpened);
}

TEST_F(Items, WhatWasChosenLeavesTheClockToTheFirstMove)
{
    TestStage stage(BLOCKS);
    stage.level.StageMode = EStageMode::TIME;
    stage.level.TimeSec = 45;
    items.EquipPassiveItem(INGAME_CRABOO);
    stage.Restart();
    stage.Run(1);
    EXPECT_EQ(MissionManager::It().RemainTime(), 45);
}

TEST_F(Items, ABarredAxeStaysWhereItIs)
{
    TestStage stage(BLOCKS);
    stage.RunUntilSettled();
    items.SetNotAllowedItems({INGAME_AX});
    EXPECT_FALSE(items.ActivateItem(INGAME_AX));
}

TEST_F(Items, WhatWasChosenLandsWhereTheLevelPermits)
{
    TestStage stage(BLOCKS);
    stage.level.ItemEnableIndice.Edit()[INGAME_CRABOO] = {4, 16, 98};
    stage.level.ItemEnableIndice.Edit()[INGAME_SKUNK] = {26};
    items.EquipPassiveItem(INGAME_SKUNK);
    items.EquipPassiveItem(INGAME_CRABOO);
    stage.Restart();
    const auto blocks = stage.Blocks();
    EXPECT_EQ(std::string({blocks[0][4], blocks[1][5], blocks[2][4]}), "KKS");
    EXPECT_FALSE(items.HasEquippedPassiveItem());
}

TEST_F(Items, AStageOpensAlsoWhenNothingCanLand)
{
    TestStage stage(BLOCKS);
    stage.level.ItemEnableIndice.Edit()[INGAME_CRABOO] = {98};
    items.EquipPassiveItem(INGAME_CRABOO);
    stage.Restart();
    stage.RunUntilSettled();
    EXPECT_FALSE(items.HasEquippedPassiveItem());
}
