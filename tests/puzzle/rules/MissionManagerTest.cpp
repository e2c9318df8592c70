#include "puzzle/rules/MissionManager.h"
#include "engine/TestFrames.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/rules/MissionPanel.h"

namespace {
constexpr int BEAR = EBlockType::TRIGGER_BRUMBLE, RED = EBlockType::NORMAL_RED, CRATE = EBlockType::WOOD_LV_1;

/// A stage of three moves with goals, and a panel that shows what it is told.
struct Stage : MissionPanel {
    explicit Stage(std::initializer_list<std::pair<int, int>> inGoals)
    {
        level = StageData("goals");
        level.TurnCount = 3;
        for (auto [key, count] : inGoals) {
            level.MissionData.Edit().SetCollectItem(key, count);
            shown[key] = 0;
        }
        mission.Clear();
        Begin();
    }
    /// As every stage is left.
    ~Stage()
    {
        mission.Clear();
        level = {};
    }
    /// To be called after changes.
    void Begin()
    {
        mission.Init();
        level.Init();
    }

    int GetMissionItemCurrentUICount(int inKey) const override { return shown.at(inKey); }
    void UpdateMission(int inKey, int inCount) override { shown.at(inKey) += inCount; }
    bool IsCovered() const override { return isCovered; }

    std::unordered_map<int, int> shown;
    bool isCovered = false;
    StageData& level = StageDataManager::It().StageData;
    MissionManager& mission = MissionManager::It();
};
} // namespace

TEST(Goals, ItemsCountAtOnceAndShowWhenTheyArrive)
{
    Stage stage({{RED, 2}, {CRATE, 1}});
    stage.mission.UpdateMissionData(RED, false);
    EXPECT_EQ(stage.mission.GetRemainItemCount(RED), 1);
    EXPECT_FALSE(stage.mission.CheckMissionCountSynced());
    stage.UpdateMission(RED, 1);
    EXPECT_TRUE(stage.mission.CheckMissionCountSynced());

    // Crates don't fly, and count with their last hit.
    stage.mission.UpdateMissionData(CRATE + 1, false);
    EXPECT_EQ(stage.shown[CRATE], 0);
    stage.mission.UpdateMissionData(CRATE, false);
    EXPECT_EQ(stage.shown[CRATE], 1);

    // A block that became a special one has no flight of its own. Without another item nobody would show it.
    stage.mission.UpdateMissionData(RED, true);
    EXPECT_EQ(stage.mission.CheckClearOrFail(), EMissionResult::CLEAR);
    EXPECT_FALSE(stage.mission.CheckMissionCountSynced());
    stage.mission.ShowLazyUpdateItems();
    EXPECT_TRUE(stage.mission.CheckMissionCountSynced());

    // One more than asked for.
    stage.mission.UpdateMission(RED, EPanelUpdate::BY_CALLER);
    EXPECT_TRUE(stage.mission.CheckMissionCountSynced());
}

TEST(Goals, TheThreeBearsAreOne)
{
    Stage stage({{BEAR, 3}});
    for (int bear : {BEAR, BEAR + 1, BEAR + 2})
        stage.mission.UpdateMissionData(bear, false);
    EXPECT_EQ(stage.mission.GetRemainItemCount(BEAR + 2), 0);
    EXPECT_TRUE(stage.mission.MissionCleared());
}

TEST(Moves, TheLastOneMayStillClearTheStage)
{
    Stage stage({{RED, 1}});
    for (int move = 0; move < 3; ++move) {
        EXPECT_EQ(stage.mission.CheckClearOrFail(), EMissionResult::NONE);
        stage.mission.UpdateTurn();
    }
    EXPECT_EQ(stage.mission.CheckClearOrFail(), EMissionResult::FAIL);
    // A swap that was under way then costs one more.
    stage.mission.UpdateTurn();
    EXPECT_EQ(stage.mission.CheckClearOrFail(), EMissionResult::FAIL);
    stage.mission.UpdateMissionData(RED, false);
    EXPECT_EQ(stage.mission.CheckClearOrFail(), EMissionResult::CLEAR);
}

TEST(Moves, ThoseOfSwapsUnderWayAreTaken)
{
    Stage stage({{RED, 1}});
    EXPECT_TRUE(stage.mission.CanSwap(2));
    EXPECT_FALSE(stage.mission.CanSwap(3));
}

class StageClock : public TestFrames {};
TEST_F(StageClock, StandsStillWhilePausedAndUnderAPopup)
{
    Stage stage({{RED, 1}});
    stage.level.StageMode = EStageMode::TIME;
    stage.level.TimeSec = 2 * DELTA;
    stage.Begin();
    const auto timeAfterFrame = [&] {
        FrameLoop::Step();
        stage.mission.UpdateRemainTime();
        return stage.mission.RemainTime();
    };
    EXPECT_EQ(timeAfterFrame(), 2 * DELTA);
    stage.mission.TimePaused = false;
    EXPECT_EQ(timeAfterFrame(), DELTA);
    stage.isCovered = true;
    EXPECT_EQ(timeAfterFrame(), DELTA);
    EXPECT_EQ(stage.mission.CheckClearOrFail(), EMissionResult::NONE);
    stage.isCovered = false;
    EXPECT_EQ(timeAfterFrame(), 0);
    EXPECT_EQ(stage.mission.CheckClearOrFail(), EMissionResult::FAIL);
}
