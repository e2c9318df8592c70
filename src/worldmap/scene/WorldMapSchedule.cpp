#include "worldmap/scene/WorldMapSchedule.h"
#include "app/controllers/AppControllers.h"
#include "app/popups/SimplePopup.h"
#include "app/popups/settings/PopupNotice.h"
#include "app/popups/small/AppReview.h"
#include "app/scenes/LoadingManager.h"
#include "app/services/AnalyticsManager.h"
#include "crosspromo/CrossPromoReceiver.h"
#include "engine/Template.h"
#include "events/EventController.h"
#include "foundation/GameServices.h"
#include "foundation/lifetimes/Answer.h"
#include "foundation/lifetimes/MrvSingletonManager.h"
#include "foundation/settings/ResourceName.h"
#include "foundation/settings/SortingLayerName.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameStarter.h"
#include "server/client/api/Server.h"
#include "server/client/local/UserDataManager.h"
#include "server/client/model/ServerModel.h"
#include "server/client/session/SessionManager.h"
#include "server/data/statics/Statics.h"
#include "social/HeartSimulator.h"
#include "social/InfinityHeartChecker.h"
#include "social/PopupHeartShop.h"
#include "social/mailbox/MessageBoxManager.h"
#include "story/missions/MissionEventManager.h"
#include "story/missions/MissionScriptEventManager.h"
#include "story/scenes/WorldMapScriptEventManager.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/PopupManager.h"
#include "ui/sound/SoundManager.h"
#include "worldmap/banners/UIBanner.h"
#include "worldmap/camera/WorldCameraController.h"
#include "worldmap/camera/WorldTouchController.h"
#include "worldmap/characters/CharacterManager.h"
#include "worldmap/hud/WorldMapTutorial.h"
#include "worldmap/hud/WorldMapUI.h"
#include "worldmap/map/WorldMapUserFlagDataManager.h"
#include "worldmap/town/WorldMapManager.h"

using EEntrance = WorldMapScriptEventManager::EEnteranceEvent;

Routine WorldMapSchedule::Co_Popup(const ComponentType& inType, Hashtable inParam)
{
    Answer closed;
    PopupManager::Instance().Show({&inType, {}, closed.Yes<const Hashtable&>(), std::move(inParam)});
    co_await closed;
}

// ---- The road

Routine WorldMapSchedule::Co_Schedule(WorldMapManager& inTown)
{
    WorldMapSchedule schedule(inTown);
    co_await schedule.Co_Run();
}

Routine WorldMapSchedule::Co_Run()
{
    const auto touch = WorldTouchController::Instance();
    const auto scenes = _town.ScriptEventManager();
    touch->SetTouchEnable(false);
    _town.worldMapUI().SetWorldMapUIEnable(false);
    _town.uiBanner->Hide(true);
    SoundManager::Instance().StopGroup("bgm");
    SoundManager::Instance().PlayWithClipAtGroup(
        WorldMapUserFlagDataManager::Instance().WorldMapBGMClipAtGroup());
    Log::Info("WorldMapManager Schedule");
    co_await Co_UpdateServerModel();
    _town.CheckTimeMissionBubble();
    co_await NextFrame{};

    PlaceEverybody();
    // A new player's first scene begins while the overlay lifts.
    const bool isNew = ServerModel::Instance().mission_stat_set.empty();
    Answer isSeen;
    LoadingManager::Instance().Hiding(isSeen.Yes());
    if (!isNew)
        co_await isSeen;
    co_await TryToUpdateMissionByAdmin();
    if (!_isLeaving)
        co_await CheckConnectionEvent();
    if (_isLeaving)
        co_return;

    const bool isStageClear = scenes->HasEnteranceEvent(EEntrance::STAGE_CLEAR);
    const bool isStageFailed = scenes->HasEnteranceEvent(EEntrance::STAGE_FAILED);
    if (!playedConnectionMission) {
        if (WorldMapManager::isFirstFlow)
            co_await Co_CheckNotice();
        co_await scenes->StartEnteranceEvent();
    }
    WorldMapManager::isFirstFlow = false;
    if (isStageClear) {
        Answer isOver;
        AppReview::ShowPopupReview(isOver.Yes());
        co_await isOver;
    }
    scenes->ClearAllEnteranceEvents();
    scenes->StartIdleEvent();
    co_await NextFrame{};

    _town.worldMapUI().SetWorldMapUIEnable(true);
    co_await Co_StartTutorial();
    if (_isLeaving)
        co_return;
    touch->SetTouchEnable(true);
    CheckOpeningMissionPopup(isStageClear);

    if (isStageClear)
        co_await AppControllers::Instance().Co_ClearGame();
    else if (isStageFailed)
        co_await AppControllers::Instance().Co_FailedGame();
    co_await AppControllers::Instance().Co_EnteredLobby();
    MrvSingletonManager::Get<CrossPromoReceiver>();
    // He may begin a mission after each thing that he is told, so this waits before each.
    for (const auto tell : {&WorldMapSchedule::Co_ProcessRewards, &WorldMapSchedule::Co_OpenHeartShopOnFail,
                            &WorldMapSchedule::Co_OpenInGameInfoUpdated}) {
        co_await Until([&] { return IsPlayerFree(); });
        co_await (this->*tell)();
    }
}

// A player who goes from mission to mission isn't disturbed. It isn't enough that no popup is open: between
// the list of missions and the scenes of the chosen one none is, either.
bool WorldMapSchedule::IsPlayerFree() const
{
    const WorldMapUI& ui = _town.worldMapUI();
    const bool isInStory = !WorldTouchController::Instance()->TouchEnable() || Services.IsStoryPlaying() ||
                           ui.IsMissionListComing() || ui.IsSkinSelectionActive();
    return PopupManager::Instance().hasNoPopup() && !isInStory && !Services.IsLoading() &&
           !EventController::Current().IsWaitingForRewards();
}

Routine WorldMapSchedule::Co_AwaitNewDay(WorldMapManager& inTown)
{
    const WorldMapSchedule schedule(inTown);
    co_await Until(
        [&] { return schedule.IsPlayerFree() && MrvSingletonManager::Get<SessionManager>()->CheckReboot(); });
}

// ---- Behind the overlay

Routine WorldMapSchedule::Co_UpdateServerModel()
{
    bool isSuccess = false;
    const ServerCall news = Server::batch({Server::message_stat(), Server::event_campaign()});
    co_await news.Co_Send(isSuccess);
    MessageBoxManager::UpdateMessageNewIcon();
}

void WorldMapSchedule::PlaceEverybody()
{
    WorldCameraController::Instance()->SetInitializePosition();
    for (const auto& [id, character] : _town.CharacterManager()->CharacterObjectList()) {
        character->Stop();
        const auto* stored = ServerModel::Instance().character_set.Find(id);
        if (stored && character->sceneObject().IsActive())
            character->StandAs(*stored);
    }
}

// ---- The story

// The operators may have put the player at another place of the story. The town is then loaded anew.
Routine WorldMapSchedule::TryToUpdateMissionByAdmin()
{
    const auto* flag =
        ServerModel::Instance().user_flag_set.Find(UserFlagExtension::MISSION_UPDATED_BY_ADMIN);
    if (!flag || flag->value == "null")
        co_return;
    Answer isOver;
    if (!MissionScriptEventManager::Instance().GotoMissionReady(isOver.YesOrNo(), std::string(flag->value),
                                                                true))
        co_return;
    Services.ShowLoading(true);
    co_await isOver;
    Services.ShowLoading(false);
    Services.GoToTitle();
    _isLeaving = true;
}

// Plays the mission that follows by itself, if there is one; also that of the next area when this one is
// done.
Routine WorldMapSchedule::CheckConnectionEvent()
{
    const int area = ServerModel::Instance().stage_info->current_episode;
    const auto next = MissionEventManager::Instance().WhatComesNext(area);
    if (next.mission) {
        Answer isOver;
        MissionScriptEventManager::Instance().StartMission(isOver.Yes(), area, next.mission->id);
        playedConnectionMission = true;
        co_await isOver;
        co_return;
    }
    if (!next.isAreaOver)
        co_return;

    Services.ShowLoading(true);
    bool isSuccess = false;
    co_await Server::stage_info_set(ServerModel::Instance().currentStage(), area + 1, false)
        .Co_Send(isSuccess);
    Services.ShowLoading(false);
    _isLeaving = !isSuccess;
    if (isSuccess)
        co_await CheckConnectionEvent();
    else
        SimplePopup::Alert("E_NETWORK_ERROR", Callback<>::Free([] { Services.GoToTitle(); }));
}

Routine WorldMapSchedule::Co_CheckNotice()
{
    std::vector<int> due;
    for (const auto& [id, notice] : Statics::Instance().notice)
        if (ServerStatics::Notice::CheckEvent(ServerModel::Instance().localServerTime(), id,
                                              ServerStatics::Notice::worldmap))
            due.push_back(id);
    for (const int id : due) {
        const Hashtable param = {{"event_id", id}};
        co_await Co_Popup(ComponentType::Of<PopupNotice>(), param);
    }
    co_await NextFrame{};
}

// The first stage starts by itself. After it, the player is shown where his star is spent.
Routine WorldMapSchedule::Co_StartTutorial()
{
    if (ServerModel::Instance().currentStage() == 1)
        _isLeaving = InGameStarter::Start(ResourceName::GetStageID(1));
    if (!WorldMapTutorial::IsDue())
        co_return;
    const auto lesson = Template::Instantiate("Prefabs/WorldMap/Tutorial/Tutorial_2");
    Answer isLearnt;
    lesson->GetComponent<WorldMapTutorial>()->CompleteCallback.Add(isLearnt.Yes());
    const auto canvas = lesson->GetComponent<Canvas>();
    canvas->SetViewCamera(_town.uiCamera);
    canvas->SetSortingLayer(SortingLayerName::UI);
    Publish(MessageDepth{"Mission", canvas->SortingLayer(), canvas->SortingOrder() + 1, true});
    co_await isLearnt;
    Publish(MessagePop{"Mission"});
    Answer isPlayed;
    _town.worldMapUI().ShowNormalMissionList(isPlayed.YesOrNo(), true);
    co_await isPlayed;
}

void WorldMapSchedule::CheckOpeningMissionPopup(bool isStageClear)
{
    const int lastStage =
        ExtensionMethod::IntValue(Services.SystemValue("auto_mission_popup_stage").value_or(""));
    if (isStageClear && ServerModel::Instance().currentStage() <= lastStage)
        _town.worldMapUI().ShowNormalMissionList({}, false);
}

// ---- What the stage has brought

namespace {
/// "" for nothing to tell.
std::string TextOf(const EventController::EventReward& inReward)
{
    if (!inReward.isEventGiftReward)
        return inReward.targetEvent->hasTitle()
                   ? Text::Format("{0} x{1}", inReward.itemData.name(), inReward.rewardQuantity)
                   : "";
    const auto messages = inReward.GetRewardMessages();
    return messages.empty() || messages[0].msg_text.empty() ? inReward.targetEvent->msg_name
                                                            : messages[0].msg_text;
}
} // namespace

Routine WorldMapSchedule::Co_ProcessRewards()
{
    constexpr const char* GIFT = "Sprites/Cleaner/gift";
    for (const auto& reward : EventController::Current().GetRewardsByConditionType(EventController::ALL)) {
        if (const std::string text = TextOf(reward); !text.empty()) {
            const auto picture =
                reward.isEventGiftReward ? Sprite::Load(GIFT) : reward.itemData.GetSpriteImage();
            Answer isRead;
            SimplePopup::Alert(text, isRead.Yes(),
                               {.titleText = reward.targetEvent->title, .prize = picture});
            if (!co_await isRead)
                co_return;
        }
        EventController::Current().ForgetReward(reward.targetEvent->condition_type);
    }
    co_await NextFrame{};
}

Routine WorldMapSchedule::Co_OpenHeartShopOnFail()
{
    constexpr int FAILED_OR_LEFT = 0;
    if (InGameDataManager::It().LastGameResult != FAILED_OR_LEFT ||
        HeartSimulator::Instance().HeartCount() > 0 || InfinityHeartChecker::IsPlaying())
        co_return;
    AnalyticsManager::HeartShop(AnalyticsManager::Path::FAIL);
    co_await Co_Popup(ComponentType::Of<PopupHeartShop>(), Hashtable());
}

// The start-up has sent a clear that the server had missed.
Routine WorldMapSchedule::Co_OpenInGameInfoUpdated()
{
    if (!std::exchange(InGameDataManager::It().StageClearInfoUpdated, false))
        co_return;
    Answer isRead;
    SimplePopup::Alert("POPUP_TEXT_ABNORMAL_DESC", isRead.Yes(),
                       {.titleText = "POPUP_TEXT_ABNORMAL_TITLE", .isLoadingLayer = true});
    co_await isRead;
}
