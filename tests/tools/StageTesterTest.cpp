#include "LongRun.h"
#include "app/PlayedGame.h"
#include "app/scenes/SceneParam.h"
#include "base/HeardLog.h"
#include "base/Random.h"
#include "engine/files/Preferences.h"
#include "engine/interface/InputField.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/cleaner/CleanerKind.h"
#include "puzzle/presentation/hud/InGameSettingPanel.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/InGame.h"
#include "puzzle/testing/AutoPlayManager.h"
#include "server/data/statics/Statics.h"
#include "tools/test/InGameTesterTableView.h"
#include "tools/test/InGameTesterUI.h"

namespace {
class StageTester : public PlayedGame {
protected:
    StageTester() { SceneParamManager::Instance().Clear(); }
    ~StageTester() override
    {
        if (GameConfig::GAME_MAIN_TESTER)
            InGameManagerHandler::Clear(false);
        InGameTesterManager::It() = {};
        SceneParamManager::Instance().Clear();
    }

    static void Open()
    {
        Scenes::Load("InGameTester");
        FrameLoop::Step();
        RunUntilPicking();
    }
    static bool IsPicking()
    {
        return Scenes::ActiveName() == "InGameTester" && !Field("StageNo").GetText().empty();
    }
    static void RunUntilPicking()
    {
        RunUntil(IsPicking);
        FrameLoop::Steps(2);
        InGame::IsInitialized = false;
    }
    static void RunUntilPlaying()
    {
        RunUntil([] {
            return InGame::IsInitialized && BlockStableJudge::It().IsStable() &&
                   LayerManager::It().InGameUI->SettingPanel()->IsTouchable();
        });
        FrameLoop::Steps(60);
    }
    static InputField& Field(const std::string& inName)
    {
        return *Scenes::FindObject("_inputField" + inName)->GetComponent<InputField>();
    }
    static void TapCell(std::string_view inStageId)
    {
        for (const auto& cell : Scenes::FindComponents<InGameTesterTableViewCell>())
            if (cell->sceneObject().IsActive() && NameOf(*cell) == inStageId)
                return cell->sceneObject().FindAnywhere("_stageButton")->GetComponent<Button>()->Click();
        ADD_FAILURE() << inStageId << " isn't seen";
    }
    static std::string NameOf(Component& inCell)
    {
        return inCell.sceneObject().FindAnywhere("_stageNo")->GetComponent<Label>()->GetText();
    }
    static std::string Tinted()
    {
        std::string names;
        for (const auto& cell : Scenes::FindComponents<InGameTesterTableViewCell>())
            if (cell->sceneObject().IsActive() &&
                cell->sceneObject().FindAnywhere("_stageButton")->GetComponent<Image>()->GetColor().g < 1)
                names += NameOf(*cell);
        return names;
    }
    /// What the server has logged.
    std::vector<std::string> Told() const
    {
        constexpr std::string_view WHO = "Game server: ";
        std::vector<std::string> told;
        for (const std::string& line : _log.Lines())
            if (line.starts_with(WHO))
                told.push_back(line.substr(WHO.size()));
        return told;
    }

private:
    const Kept<bool> _tester{GameConfig::INGAME_TESTER}, _builtIn{GameConfig::GAME_MAIN_TESTER};
    const HeardLog _log;
};
} // namespace

TEST_F(StageTester, MovesOnAfterAClearAndStaysAfterAnythingElse)
{
    Open();
    EXPECT_EQ(Field("StageNo").GetText(), "STAGE_1");
    Field("StageNo").SetText("STAGE_999");
    Tap("BTN_start");
    TapCell("STAGE_11");
    TapCell("STAGE_12");
    Tap("BTN_3003");
    Field("UserId").SetText("ann");
    ASSERT_EQ(Scenes::ActiveName(), "InGameTester");
    Save("tester");
    TapCell("STAGE_12");
    RunUntilPlaying();
    EXPECT_TRUE(InGameItemManager::It().GetItemUsedCount(3003));
    Tap("gear");
    Tap("BTN_options");
    Save("tester-panel");
    Tap("BTN_clear");
    RunUntilPicking();
    EXPECT_EQ(Field("StageNo").GetText(), "STAGE_13");
    EXPECT_EQ(Tinted(), "STAGE_13");
    EXPECT_EQ(Field("UserId").GetText(), "ann");

    Tap("BTN_start");
    RunUntilPlaying();
    LayerManager::It().InGameUI->EndStage();
    RunUntilPicking();
    EXPECT_EQ(Field("StageNo").GetText(), "STAGE_13");

    Field("UserId").SetText("");
    Tap("BTN_start");
    RunUntilPlaying();
    Tap("gear");
    Tap("BTN_fail");
    RunUntil([] {
        if (const auto popup = PopupManager::Instance().topPopup())
            popup->OnAndroidBackbutton();
        return IsPicking();
    });
    EXPECT_EQ(Field("StageNo").GetText(), "STAGE_13");
    RunUntil([&] { return Told().size() == 2; });
    const auto quit = Told()[0], fail = Told()[1];
    EXPECT_TRUE(quit.starts_with(R"("ann" tells "stage/quit/12" {)") && quit.find(R"("CL":"1")") != quit.npos)
        << quit;
    EXPECT_TRUE(fail.starts_with('"' + ServerModel::Instance().user_id() + R"(" tells "stage/fail/13" {)"))
        << fail;
}

TEST_F(StageTester, TheGridOpensAtTheLastStageAndTintsNoOtherCell)
{
    Open();
    auto& stages = Statics::Instance().stage;
    const Kept kept(stages);
    for (int number = 1; number <= 200; ++number)
        stages[number].id = ResourceName::GetStageID(number);
    Preferences::Set("last_played_stage", "STAGE_149");
    SceneParamManager::Instance().SetStageEndParam(true);
    Open();
    EXPECT_EQ(Tinted(), "STAGE_150");
    Scenes::FindComponent<InGameTesterTableView>()->LocateCell(0, ERangeAnchor::FRONT);
    FrameLoop::Steps(2);
    EXPECT_EQ(Tinted(), "");
}

TEST_F(StageTester, TheAutomaticPlayerPlaysStagesOfWhichTheServerGetsOnlyLogs)
{
    Random::Seed(3);
    Open();
    const size_t stages = Rounds(2, 10);
    for (size_t played = 0; played < stages && !HasFailure(); ++played) {
        // The first stage has no gear.
        Field("StageNo").SetText(ResourceName::GetStageID(int(played) + 2));
        Tap("BTN_start");
        RunUntilPlaying();
        EXPECT_FALSE(AutoPlayManager::It().IsOn());
        Tap("gear");
        Tap("BTN_auto");
        for (int frame = 0; frame < 60 * 900 && !IsPicking(); ++frame) {
            if (const auto popup = PopupManager::Instance().topPopup())
                popup->OnAndroidBackbutton();
            FrameLoop::Step();
        }
        RunUntilPicking();
    }
    RunUntil([&] { return Told().size() == stages; });
    for (const std::string& line : Told())
        EXPECT_TRUE(line.find("stage/win/") != line.npos || line.find("stage/fail/") != line.npos) << line;
    bool isAnswered = false;
    Server::stage_info().Send(Callback<bool>::Free([&](bool) { isAnswered = true; }));
    RunUntil([&] { return isAnswered; });
    EXPECT_EQ(ServerModel::Instance().currentStage(), 1);
}

TEST_F(StageTester, TheEffectTestPlaysItsOwnRow)
{
    InGame::IsInitialized = false;
    Scenes::Load("FXTester");
    RunUntilPlaying();
    EXPECT_EQ(MissionManager::It().StageId, "FX_TEST");
    EXPECT_EQ(LiveBoard::It().GetBlockAt(12).Type, EBlockType::SPECIAL_MATCH_4_V);
    Save("tester-effects");
}
