#include "app/popups/SimplePopup.h"
#include "app/popups/settings/PopupSetting.h"
#include "app/popups/small/AppReview.h"
#include "engine/Scenes.h"
#include "foundation/GameServices.h"
#include "foundation/settings/ResourceName.h"
#include "puzzle/items/popups/PopupInGameStart.h"
#include "puzzle/session/InGameStarter.h"
#include "server/client/model/ServerModel.h"
#include "server/data/rows/Stage.h"
#include "social/hearts/PopupHeartBox.h"
#include "story/missions/MissionScriptEventManager.h"
#include "story/panels/NextMissionUI.h"
#include "story/panels/WorldMapMissionButton.h"
#include "ui/MrvTouchManager.h"
#include "ui/PopupManager.h"
#include "worldmap/camera/WorldTouchController.h"
#include "worldmap/hud/WorldMapTutorial.h"
#include "worldmap/hud/WorldMapUI.h"
#include "worldmap/missions/MissionStart.h"
#include "worldmap/missions/PopupAllClear.h"
#include "worldmap/missions/PopupNormalMissionList.h"

// Where the HUD's buttons lead.

void WorldMapUI::Methods(MethodList& m)
{
    m("StartPuzzle", &WorldMapUI::StartPuzzle)("ShowNormalMissionList", &WorldMapUI::OnTouchMissions);
    m("OnTouchSetting", &WorldMapUI::OnTouchSetting)("OnTouchMessage", &WorldMapUI::OnTouchMessage);
    m("OnFastForward", &WorldMapUI::OnFastForward)("TouchEnable", &WorldMapUI::TouchEnable);
    m("OnDevelopingYet", &WorldMapUI::OnDevelopingYet)("Test", &WorldMapUI::Test);
}

bool WorldMapUI::MayAct(const Bar& inBar) const
{
    const auto touch = WorldTouchController::Instance();
    return inBar.isShowing && (!touch || touch->IsClickableButton()) && !TouchUtil::IsTouching() &&
           !IsSkinSelectionActive();
}

bool WorldMapUI::MayLeaveTheTown() const
{
    return MayAct(_top) && !PopupManager::Instance().GetPopup<PopupNormalMissionList>() &&
           !MissionScriptEventManager::Instance().playingEvent();
}

// ---- To the stage

void WorldMapUI::StartPuzzle()
{
    if (MayAct(_bottom))
        ShowPopupPuzzle();
}

void WorldMapUI::ShowPopupPuzzle()
{
    const std::string id = ResourceName::GetStageID(ServerModel::Instance().currentStage());
    if (!ServerStatics::Stage::GetById(id))
        return void(PopupManager::Instance().Show<PopupAllClear>());
    InGameStarter::Load(id);
    PopupManager::Instance().Show<PopupInGameStart>({}, {}, {{PopupInGameStart::EParam::STAGE_ID, id}});
}

// ---- To the missions

// The first time, it is the lesson that opens the list.
void WorldMapUI::OnTouchMissions()
{
    if (MayAct(_bottom) && ServerModel::Instance().currentStage() != 1 && !WorldMapTutorial::IsDue())
        ShowNormalMissionList({}, false);
}

void WorldMapUI::ShowNormalMissionList(Callback<bool> inCallback, bool inIsTutorial)
{
    _missionListWait.Stop();
    _missionListWait = StartRoutine(Co_ShowNormalMissionList(std::move(inCallback), inIsTutorial));
}

Routine WorldMapUI::Co_ShowNormalMissionList(Callback<bool> inCallback, bool inIsTutorial)
{
    using EParam = PopupNormalMissionList::EParam;
    co_await Until([this] { return !_nextMissionUI->CheckNextMissionShowing() && !IsSkinSelectionActive(); });
    const Callback<const Hashtable&> closed(
        this, [=, this](const Hashtable& inResult) { OnMissionListClosed(inResult, inCallback); });
    const int area = ServerModel::Instance().stage_info->current_episode;
    const Hashtable param = {{EParam::I_AREA_ID, area}, {EParam::B_TUTORIAL, inIsTutorial}};
    if (!PopupManager::Instance().Show<PopupNormalMissionList>({}, closed, param))
        inCallback(false);
}

void WorldMapUI::OnMissionListClosed(const Hashtable& inResult, Callback<bool> inCallback)
{
    using EParam = PopupNormalMissionList::EParam;
    Publish(WorldMapMissionButton::SetMissionNewIcon{});
    if (!inResult.Has(EParam::S_MISSION_ID))
        return;
    const auto review = [=, this] { AppReview::ShowPopupReview({this, [=] { inCallback(true); }}); };
    MissionStart::Play(inResult.Get<int>(EParam::I_AREA_ID), inResult.Get<std::string>(EParam::S_MISSION_ID),
                       {this, review});
}

// ---- The others

void WorldMapUI::OnTouchSetting()
{
    if (MayLeaveTheTown())
        PopupManager::Instance().Show<PopupSetting>();
}

// The box hides the spinner when it has what it shows.
void WorldMapUI::OnTouchMessage()
{
    if (!MayLeaveTheTown())
        return;
    Services.ShowLoading(true);
    if (!PopupManager::Instance().Show<PopupHeartBox>({}, {}, {{"type", PopupHeartBox::TabMenu::Message}}))
        Services.ShowLoading(false);
}

void WorldMapUI::OnFastForward()
{
    MissionScriptEventManager& story = MissionScriptEventManager::Instance();
    story.SetFastFoward(!story.IsFastForward());
}

void WorldMapUI::TouchEnable()
{
    WorldTouchController::Instance()->SetTouchEnable(true);
}

void WorldMapUI::OnDevelopingYet()
{
    SimplePopup::Alert("개발중입니다!");
}

// For developers: on to the second area.
void WorldMapUI::Test()
{
    const auto restart = [](bool inIsReady) {
        Services.ShowLoading(false);
        if (inIsReady)
            Scenes::Load(ResourceName::SCENE_TITLE);
    };
    Services.ShowLoading(true);
    MissionScriptEventManager::Instance().GotoMissionReady({this, restart}, "MISSION_AREA2_001", false);
}
