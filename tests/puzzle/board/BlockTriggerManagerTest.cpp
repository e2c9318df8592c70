#include "puzzle/board/BlockTriggerManager.h"
#include "puzzle/rules/TestBoard.h"
#include <gtest/gtest.h>
#include <set>

namespace {
using namespace EBlockType;

/// Two bears, of five that the goal asks for, and a sign at the bottom.
struct BearLevel : PlainLevel {
    BearLevel()
    {
        level.BlockDatas[0] = level.BlockDatas[5] = TRIGGER_POKKO;
        level.TriggerData.Edit().SetTriggerType(88, ETriggerType::PINK_BLOCK_DEST);
        level.MissionData.Edit().SetCollectItem(TRIGGER_BRUMBLE, 5);
        level.MissionData.Edit().SetMaxBlockCount(TRIGGER_BRUMBLE, 2);
        Begin();
        BlockTriggerManager::It().Init();
    }
    ~BearLevel() { BlockTriggerManager::It().Clear(); }

    void Arrive()
    {
        MissionManager::It().UpdateMissionData(TRIGGER_TUNDO, true);
        bears.ArriveTriggerBlock();
    }
    /// The moves after which a spawner lets a bear in.
    std::vector<int> TurnsOfBears()
    {
        std::vector<int> turns;
        for (int& turn = MissionManager::It().UsedTurn; turn < 10; ++turn)
            while (bears.HasNewTriggerBlock() && bears.GetNewTriggerBlockType(1000))
                turns.push_back(turn);
        return turns;
    }
    BlockTriggerManager& bears = BlockTriggerManager::It();
};
} // namespace

TEST(TriggerBears, AllThreeComeInTurn)
{
    BearLevel stage;
    std::set<int> first;
    for (int i = 0; i < 3; ++i)
        first.insert(stage.bears.GetMrvTriggerBlockType());
    EXPECT_EQ(first, (std::set<int>{TRIGGER_BRUMBLE, TRIGGER_POKKO, TRIGGER_TUNDO}));
    stage.bears.RemoveMrvTriggerType(TRIGGER_POKKO);
    EXPECT_EQ(stage.bears.GetMrvTriggerBlockType(), TRIGGER_POKKO);
}

TEST(TriggerBears, AreReplacedOneAMoveWhileTheGoalNeedsThem)
{
    BearLevel stage;
    EXPECT_EQ(stage.TurnsOfBears(), std::vector<int>{});
    MissionManager::It().UsedTurn = 0;
    stage.Arrive();
    stage.Arrive();
    EXPECT_EQ(stage.TurnsOfBears(), (std::vector<int>{1, 2}));
    // Two are out and one is missing.
    MissionManager::It().UsedTurn = 2;
    stage.Arrive();
    stage.Arrive();
    EXPECT_EQ(stage.TurnsOfBears(), std::vector<int>{3});
}

TEST(TriggerBears, ComeFromOutsideTheBoardWhereTheyCan)
{
    BearLevel stage;
    stage.Arrive();
    MissionManager::It().UsedTurn = 1;
    EXPECT_EQ(stage.bears.GetNewTriggerBlockType(3), 0);
    EXPECT_TRUE(EBlockTypeUtil::IsTriggerBlock(stage.bears.GetNewTriggerBlockType(1003)));
    EXPECT_FALSE(stage.bears.HasNewTriggerBlock());
}

TEST(TriggerBears, NoneComesBeforeItIsDue)
{
    BearLevel stage;
    EXPECT_EQ(stage.bears.GetNewTriggerBlockType(1000), 0);
    stage.Arrive();
    EXPECT_EQ(stage.bears.GetNewTriggerBlockType(1000), 0);
}
