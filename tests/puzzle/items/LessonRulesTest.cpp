#include "base/HeardLog.h"
#include "puzzle/Pupil.h"
#include "puzzle/TestStage.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/tutorial/IngameTutorialSceneImporter.h"
#include "puzzle/level/StageFileExporter.h"
#include "puzzle/session/BlockTouchManager.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"

using enum EIngameTutoStatus;

namespace {
IngameTutoSceneData ReadScene(std::string_view inText)
{
    return IngameTutorialSceneImporter::ParseSceneData(Json::Parse(inText), 5);
}

/// Lessons of the test's own, as the server would send them. Cell 3 swiped left makes a match, and so
/// does 36.
class LessonRules : public testing::Test {
protected:
    ~LessonRules() override { Statics::Instance().stage = _stages; }

    void Teach(std::string_view inScenes, int inBeginTurn = -1)
    {
        ServerStatics::Stage row;
        row.number = ServerModel::Instance().currentStage();
        row.id = MissionManager::It().StageId = ResourceName::GetStageID(row.number);
        row.tutorial_data = StageFileExporter::Pack(
            Json().Set("begin_turn", inBeginTurn).Set("scene_datas", Json::Parse(inScenes)));
        Statics::Instance().stage[row.number] = row;
        stage.level.TutorialId = 1;
        stage.Restart();
    }
    /// Scenes are told apart by the one cell that they let be touched.
    int Scene() const { return lesson.IsPlaying() ? lesson.CurrentSceneData()->TouchableIndice.at(0) : -1; }

    TestStage stage{{"1121", "3453", "4534", "2232"}};
    IngameTutoManager& lesson = IngameTutoManager::It();

private:
    const decltype(Statics::stage) _stages = Statics::Instance().stage;
};
} // namespace

TEST(LessonFile, IsReadWithItsOddities)
{
    const auto scene = ReadScene(R"({ "punch_info": [{ "index": 7, "width": 90 }], "punch_indice": [40, 41],
        "touchable_indice": [3, 3, 4], "hint_info": { "src": 12, "dst": 13, "matched_indice": [13, 14, 15] },
        "special_bubble": { "text_id": "A", "image_id": [112, 112], "width": 300, "height": 120 } })");
    ASSERT_EQ(scene.PunchData.size(), 3);
    EXPECT_EQ(std::vector({scene.PunchData[2].Index, scene.PunchData[2].Width, scene.PunchData[2].Height}),
              std::vector({7, 90, 66}));
    EXPECT_FALSE(scene.DimmedRequired);
    EXPECT_EQ(scene.TouchableIndice, std::vector({3, 4}));
    EXPECT_EQ(scene.HintInfo->MatchIndice, std::vector({14, 15}));
    EXPECT_EQ(scene.SpecialBubble->ImageIds, std::vector({112, 112}));
    EXPECT_TRUE(ReadScene(R"({ "hint_info": { "src": 4 } })").HintInfo->IsSpecialBlock);

    const HeardLog log;
    EXPECT_TRUE(IngameTutorialSceneImporter().ImportByCompressedData("no lesson!").empty());
    EXPECT_TRUE(IngameTutorialSceneImporter().Import(999).empty());
}

TEST_F(LessonRules, SayWhatEachEventDoes)
{
    const struct {
        std::string triggers;
        std::vector<EIngameTutoStatus> events;
        int scene;
        bool isWaiting;
    } CASES[] = {
        {"5", {TOUCH_SCREEN}, 1, false},
        {"1", {TOUCH_SCREEN, ONE_CYCLE_COMPLETED, DRAG_START, SWAP_NOT_MATCHED}, 0, false},
        {"1", {SWAP_MATCHED}, 0, true},
        {"1", {SWAP_MATCHED, ONE_CYCLE_COMPLETED}, 1, false},
        {"3", {ONE_CYCLE_COMPLETED}, 0, true},
        {"7", {DRAG_START}, 1, false},
        {"5", {WAIT_AFTER_SWAP}, 1, false},
        {"4", {ITEM_REMOVE_AT_USED, TOUCH_ITEM_AX}, 1, false},
        {"5", {TOUCH_SCREEN, TOUCH_ITEM_AX}, -1, false},
    };
    for (const auto& each : CASES) {
        SCOPED_TRACE(&each - CASES);
        Teach(R"([{ "touchable_indice": [0], "scene_transition_triggers": [)" + each.triggers +
              R"(] }, { "touchable_indice": [1] }])");
        for (const auto event : each.events)
            lesson.SetStatus(event);
        EXPECT_EQ(Scene(), each.scene);
        EXPECT_EQ(lesson.IsWatingForIdle(), each.isWaiting);
    }
}

TEST_F(LessonRules, LetOnlyTheSwapsBeMadeThatTheyWaitFor)
{
    const std::pair<std::string, int> CASES[] = {
        {R"("touchable_indice": [2, 3], "scene_transition_triggers": [1])", 19},
        {R"("touchable_indice": [-1], "scene_transition_triggers": [1])", 19},
        {R"("touchable_indice": [-1, 2], "scene_transition_triggers": [1])", 20},
        {R"("touchable_indice": [2, 3], "scene_transition_triggers": [2])", 20},
        {R"("scene_transition_triggers": [1])", 20},
    };
    for (const auto& [scene, moves] : CASES) {
        Teach("[{" + scene + "}]");
        stage.Swipe(3, EDirection::LEFT);
        stage.Run(0.3f);
        EXPECT_EQ(stage.MovesLeft(), moves) << scene;
    }
}

// A hasty second swipe doesn't count for the first. Without its two cells the swap can't go on, but the stage
// does.
TEST_F(LessonRules, HoldASwapBackUntilATap)
{
    for (const std::string cells : {"3, 2", "3"}) {
        const HeardLog log;
        Teach(R"([{ "touchable_indice": [2, 3], "scene_transition_triggers": [8] },
            { "touchable_indice": [7], "scene_transition_triggers": [9], "swapped_index": [)" +
              cells + "] }]");
        stage.Swipe(3, EDirection::LEFT);
        stage.Swipe(3, EDirection::LEFT);
        stage.Run(2);
        EXPECT_EQ(stage.Blocks()[0], "1112.......");
        EXPECT_EQ(Scene(), 7);
        stage.Touch(12);
        stage.RunUntilSettled();
        EXPECT_FALSE(lesson.IsPlaying());
        EXPECT_NE(stage.Blocks()[0].substr(0, 3), "111");
        EXPECT_EQ(log.Troubles().size(), cells.size() == 1);
    }
}

TEST_F(LessonRules, ForALaterMoveLeaveTheBoardAloneUntilThen)
{
    Teach(R"([{ "touchable_indice": [7], "scene_transition_triggers": [5] }])", 19);
    EXPECT_FALSE(lesson.IsPlaying());
    stage.Swipe(3, EDirection::LEFT);
    EXPECT_FALSE(BlockTouchManager::It().IsTouchable);
    stage.Run(0.3f);
    stage.RunUntilSettled();
    EXPECT_EQ(Scene(), 7);
}

TEST_F(LessonRules, KeepTheirTimersRunning)
{
    Teach(
        R"([{ "touchable_indice": [0], "delay": 2, "scene_transition_triggers": [5] }, { "touchable_indice": [1] },
        { "touchable_indice": [2], "scene_transition_locking_time": 1.5, "scene_transition_triggers": [5] },
        { "auto_close": true, "delay": 1 }])");
    lesson.SetStatus(TOUCH_SCREEN);
    stage.Run(2.1f);
    EXPECT_EQ(Scene(), 2) << "the delay of the first scene ends the second";
    lesson.SetStatus(TOUCH_SCREEN);
    EXPECT_EQ(Scene(), 2);
    stage.Run(1.6f);
    lesson.SetStatus(TOUCH_SCREEN);
    EXPECT_FALSE(lesson.IsPlaying());
    stage.Run(1.1f);
}

TEST_F(LessonRules, TakeNoTapUntilABubbleCouldBeRead)
{
    Teach(
        R"([{ "touchable_indice": [0], "normal_bubble": { "text_id": "COMBO", "delay_open": 1 }, "scene_transition_triggers": [5] }])");
    stage.Run(1.3f);
    stage.Touch(12);
    EXPECT_TRUE(lesson.IsPlaying());
    stage.Run(0.3f);
    stage.Touch(12);
    EXPECT_FALSE(lesson.IsPlaying());
}

TEST_F(LessonRules, LeaveOutWhatCannotBeShown)
{
    const HeardLog log;
    Teach(
        R"([{ "touchable_indice": [0], "block_punch_scale": [{ "index": 98, "scale": 1 }], "character": { "type": 1 },
        "normal_bubble": { "width": 100 }, "scene_transition_triggers": [5] }])");
    EXPECT_EQ(log.Troubles().size(), 3);
    stage.Touch(12);
    EXPECT_FALSE(lesson.IsPlaying());
}

TEST_F(LessonRules, OfItemsAreOnlyForWhoHasThem)
{
    for (int id : {12, 16, 20, 23}) {
        stage.level.TutorialId = id;
        EXPECT_EQ(lesson.HasTutorial(), -1);
    }
    lesson.SetItemTutorialMode();
    EXPECT_EQ(lesson.HasTutorial(), 23);
}
