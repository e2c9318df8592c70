#include "puzzle/TestStage.h"
#include "puzzle/items/LastbloopController.h"
#include "puzzle/objects/ThingStage.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameFlowManager.h"

// What is left becomes rockets, which the record of the stage doesn't count as the player's; then all fire.
TEST(Bonus, TurnsWhatIsLeftIntoRocketsAndFiresThem)
{
    constexpr struct {
        EStageMode mode;
        int moves;
        float seconds;
        int rockets;
    } CASES[] = {{EStageMode::TURN, 3, 0, 3},
                 {EStageMode::TURN, 12, 0, 10},
                 {EStageMode::TIME, 0, 12.5f, 2},
                 {EStageMode::TIME, 0, 4.5f, 0}};
    for (const auto& each : CASES) {
        TestStage stage({"12132", "21213"});
        stage.level.StageMode = each.mode;
        stage.level.TurnCount = each.moves;
        stage.level.TimeSec = each.seconds;
        stage.Restart();

        bool isOver = false;
        InGameFlowManager::It().CurrentStatus = EInGameFlowState::LASTBLOOP;
        Scenes::FindComponent<LastbloopController>()->Process(Callback<>::Free([&] { isOver = true; }));
        stage.Run(0.25f * (each.mode == EStageMode::TIME ? std::ceil(each.seconds) : float(each.moves)) +
                  0.5f);
        int rockets = 0;
        for (const std::string& row : stage.Blocks())
            rockets += int(std::ranges::count(row, 'V') + std::ranges::count(row, 'H'));
        EXPECT_EQ(rockets, each.rockets);
        EXPECT_EQ(InGameDataManager::It().GetStageResultJsonData(InGameDataManager::WIN)["4C"].Int(), 0);

        stage.Run(30);
        EXPECT_TRUE(isOver);
        for (const std::string& row : stage.Blocks())
            EXPECT_EQ(row.find_first_of("VHBRX"), std::string::npos);
    }
}

TEST(Bonus, KeepsItsPaceUnderAFinger)
{
    TestStage stage({"12132", "21213"}, 12);
    InGameFlowManager::It().CurrentStatus = EInGameFlowState::LASTBLOOP;
    Scenes::FindComponent<LastbloopController>()->Process({});
    stage.Run(0.3f);
    stage.Touch(0);
    stage.Run(1);
    EXPECT_GE(stage.MovesLeft(), 5);
}

// The drone would wait for it, and the stage for the drone.
TEST(Bonus, LeavesABlockAloneThatHasSetOutForADrone)
{
    ThingStage stage({"1 1"});
    stage.Drone({.Index = 2, .BlockType = 1, .BlockCount = 1, .DropIndex = 0, .DropBlockType = 3});
    stage.Restart();
    stage.Hit(0);
    stage.Run(0.3f);
    bool isOver = false;
    InGameFlowManager::It().CurrentStatus = EInGameFlowState::LASTBLOOP;
    Scenes::FindComponent<LastbloopController>()->Process(Callback<>::Free([&] { isOver = true; }));
    stage.Run(30);
    EXPECT_TRUE(isOver);
}
