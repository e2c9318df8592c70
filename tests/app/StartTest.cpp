#include "PlayedGame.h"
#include "app/popups/SimplePopup.h"
#include "app/scenes/AppManager.h"
#include "app/scenes/LogoController.h"
#include "app/startup/TitleObjects.h"
#include "app/startup/TitleSceneMain.h"
#include "base/HeardLog.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/sound/SoundSource.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/InGame.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameStarter.h"
#include "ui/PopupManager.h"

namespace {
class FirstStart : public PlayedGame {};
} // namespace

TEST_F(FirstStart, PicturesOfTheWayToTheFirstStage)
{
    TitleSceneLoader::HasShownLogos = false;
    OpenTitle(false);
    RunUntil([] { return Scenes::FindComponent<LogoController>(); });
    FrameLoop::Steps(30);
    Save("start-logo");
    RunUntil([] { return !Scenes::FindComponent<LogoController>(); });
    Save("start-permission");
    Tap("_btnDetail");
    Save("start-store-page");
    Tap("BTN_right");
    Tap("_btnAgreeAll");
    Tap("_btnAgree1");
    Save("start-terms");
    Tap("_btnDetail2");
    Save("start-privacy-page");
    Tap("BTN_right");
    Tap("_btnAgreeAll");
    RunUntil([] { return Scenes::FindObject("_loginSNSButton")->IsActive(); });
    Save("start-log-in");
    Tap("_guestLoginSNSButton");
    Save("start-guest");
    Scenes::FindObject("BTN_yes")->GetComponent<Button>()->Click();
    RunUntil(
        [] { return Scenes::FindComponent<TitleSceneMain>()->StepName() == "PROC_UPDATE_INAPP_PRODUCTS"; });
    Save("start-title");
    RunUntil(
        [] { return Scenes::FindObject("TXT_progress") && Scenes::FindObject("TXT_progress")->IsActive(); });
    Save("start-download");
    RunUntil([] { return LoadingManager::Instance().IsShowing(); });
    FrameLoop::Steps(6);
    Save("start-change-begins");
    FrameLoop::Steps(24);
    Save("start-change");
    RunUntilIn(ResourceName::SCENE_INTRO);
    FrameLoop::Steps(240);
    Save("start-intro");
    EXPECT_TRUE(std::ranges::any_of(Scenes::FindComponents<SoundSource>(), [](const auto& inSound) {
        return inSound->IsPlaying() && inSound->Clip()->Path() == "Sounds/BGM_Town";
    }));
    FrameLoop::Steps(270);
    Save("start-intro-end");
    PassTitle();
    Save("start-worldmap");
    SimplePopup::Alert_YesNo("E_CHANGED_DEVICE", {});
    FrameLoop::Steps(30);
    Save("start-dialog");
    Tap("BTN_yes");
    Services.ShowLoading(true);
    FrameLoop::Steps(60);
    Save("start-busy");
    Services.ShowLoading(false);
    Tap("_btnStartStage");
    Tap("start");
    FrameLoop::Steps(20);
    Save("start-postcard");
    RunUntilIn(ResourceName::SCENE_GAMEMAIN);
    FrameLoop::Steps(200);
    Save("start-stage");
}

TEST_F(FirstStart, TheMeadowOfTheFilmFillsTheScreen)
{
    Show(400, 900);
    Scenes::Load(ResourceName::SCENE_INTRO);
    FrameLoop::Steps(3);
    for (const auto& [width, height] : {std::pair{960, 1080}, {400, 900}, {1600, 450}}) {
        Show(width, height);
        const Rect ground = Scenes::FindObject("Ground")->GetComponent<SpriteRenderer>()->Bounds();
        const Rect view = Camera::Main()->View();
        EXPECT_LE(ground.x, view.x) << width << "x" << height;
        if (ground.y <= view.y)
            continue;
        const int edge = int((ground.y - view.y) / view.height * float(height));
        const auto green = [&, pixels = Screen::Pixels()](int inRow) {
            return pixels[inRow * width * 4 + 1];
        };
        EXPECT_NEAR(green(edge - 3), green(edge + 3), 2) << width << "x" << height;
    }
}

TEST_F(FirstStart, AStageThatIsLeftForTheTitleCanBePlayedAgain)
{
    Start();
    const HeardLog log;
    for (int i = 0; i < 2; ++i) {
        InGameStarter::Start("STAGE_3");
        RunUntil([] { return BlockStableJudge::It().IsStable() && InGame::IsInitialized; });
        AppManager::GoToTitle(false);
        PassTitle();
    }
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());
}

// The game was killed between the end of a stage and the server's answer.
TEST_F(FirstStart, TellsTheServerOfAClearThatItMissed)
{
    using ETrouble = GameServerHost::ETrouble;
    Start();
    const ServerModel& model = ServerModel::Instance();
    const int cash = model.user_attr->cash;
    InGameDataManager::It().SaveClearInfoCache("STAGE_2", 70);
    AppManager::GoToTitle(false);
    RunUntil([] {
        const auto title = Scenes::FindComponent<TitleSceneMain>();
        return title && title->StepName() == "PROC_UPDATE_INGAME_CACHED_DATA";
    });
    // The clear arrives, but not the answer; then it gets lost altogether.
    for (const ETrouble trouble : {ETrouble::BROKEN_OFF, ETrouble::LOST})
        host.Expect(trouble);
    const auto goOnUntil = [](bool (*inIsThere)()) {
        RunUntil([=] {
            HurryThroughTitle();
            if (PopupManager::Instance().topPopup())
                Tap("BTN_yes");
            return inIsThere();
        });
    };
    goOnUntil([] { return !InGameDataManager::It().HasCachedClearInfo(); });
    // This pass doesn't reach the town.
    AppManager::GoToTitle(false);
    goOnUntil([] { return Scenes::ActiveName() == ResourceName::SCENE_WORLDMAP; });
    EXPECT_EQ(model.currentStage(), 3);
    EXPECT_EQ(model.user_attr->star, 1);
    EXPECT_EQ(model.user_attr->cash, cash + 70);
    // The player is told.
    RunUntil([] { return bool(PopupManager::Instance().topPopup()); });
}
