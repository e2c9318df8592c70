#include "PlayedGame.h"
#include "app/popups/SimplePopup.h"
#include "ui/PopupManager.h"

namespace {
class FirstStart : public PlayedGame {};
} // namespace

TEST_F(FirstStart, PicturesOfTheWayToTheFirstStage)
{
    LoadingManager::Instance().LoadScene(ResourceName::SCENE_TITLE, ELoadingType::CENTER_TRANSITION);
    FrameLoop::Steps(60);
    Save("start-logo");
    FrameLoop::Steps(90);
    Save("start-title");
    RunUntil([] { return LoadingManager::Instance().IsShowing(); });
    FrameLoop::Steps(30);
    Save("start-change");
    RunUntilIn(ResourceName::SCENE_INTRO);
    FrameLoop::Steps(240);
    Save("start-intro");
    FrameLoop::Steps(270);
    Save("start-intro-end");
    RunUntilIn(ResourceName::SCENE_WORLDMAP);
    FrameLoop::Steps(30);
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
    FrameLoop::Steps(20);
    Save("start-postcard");
    RunUntilIn(ResourceName::SCENE_GAMEMAIN);
    FrameLoop::Steps(200);
    Save("start-stage");
}
