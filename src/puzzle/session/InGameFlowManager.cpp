#include "puzzle/session/InGameFlowManager.h"
#include "app/popups/SimplePopup.h"
#include "app/scenes/LoadingManager.h"
#include "app/scenes/SceneParam.h"
#include "app/services/AnalyticsManager.h"
#include "base/Log.h"
#include "foundation/GameServices.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/ResourceName.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/EBlockType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/LastbloopController.h"
#include "puzzle/items/cleaner/RobotCleanerManager.h"
#include "puzzle/items/popups/InduceItemPurchaseController.h"
#include "puzzle/items/popups/PopupInGameFail.h"
#include "puzzle/items/popups/PopupInGameRestart.h"
#include "puzzle/presentation/effects/BlockEffector.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameManagerHandler.h"
#include "puzzle/session/InGameStarter.h"
#include "puzzle/session/MissionManager.h"
#include "puzzle/session/StageClearReport.h"
#include "server/client/api/Server.h"
#include "server/client/local/LocalDataManager.h"
#include "server/client/model/ServerModel.h"
#include "server/data/rows/Events.h"
#include "social/HeartSimulator.h"
#include "social/InfinityHeartChecker.h"
#include "ui/PopupManager.h"

namespace {
using ServerStatics::EEventCondition, ServerStatics::Events;

/// Who is called back through it isn't called any more when the stage has gone.
EffectLayer& Effects()
{
    return *LayerManager::It().EffectLayer;
}

void TurnOffActiveEffects()
{
    InGameItemManager::It().CancelClickBloopEffect();
    RobotCleanerManager::It().HideTargetEffect();
    LayerManager::It().BlockLayer->Effector().HideCursorEffect();
}

/// A clear may bring a heart, but not to who has them all already.
bool IsHeartRewardKept()
{
    const MissionManager& mission = MissionManager::It();
    if (mission.IsFirstStage() || InfinityHeartChecker::IsPlaying())
        return true;
    return !mission.HeartFull() && HeartSimulator::Instance().IsFull();
}

/// The player would lose what he has made for the event, and hasn't asked not to be told.
bool IsReminderDue()
{
    const auto* event =
        GameConfig::INGAME_TESTER ? nullptr : Events::GetEnabledEvent(EEventCondition::COLLECT_WAFFLES);
    return event && InGameDataManager::It().GetCreatedSpecialBlockType(EBlockType::SPECIAL_CROSS) > 0 &&
           !LocalDataManager::Instance().GetUserData<bool>(PopupInGameFail::LOCAL_DATA_KEY_CHECKED +
                                                           ("_" + event->campaign));
}
} // namespace

InGameFlowManager& InGameFlowManager::It()
{
    static InGameFlowManager manager;
    return manager;
}

// ---- Won

void InGameFlowManager::ClearGame(Ref<LastbloopController> inLastbloop)
{
    InGameDataManager& data = InGameDataManager::It();
    CurrentStatus = EInGameFlowStatus::LASTBLOOP;
    BlockTouchManager::It().IsTouchable = false;
    if (GameConfig::INGAME_MAP_EDITOR)
        return Log::Info("STAGE CLEAR " + data.GetStageResultJsonData(InGameDataManager::WIN).ToText());

    InGameItemManager::It().SetUsable(false);
    data.SetRemainTurnOnClear();
    Publish(MessageStageDecided{.isCleared = true});
    LayerManager::It().InGameUI->SetUIButtonTouchable(false);
    PopupManager::Instance().CloseAll(false);
    TurnOffActiveEffects();
    // Who is thrown out of the game from here on gets his star at the next start.
    if (!GameConfig::IsTester())
        data.SaveClearInfoCache(MissionManager::It().StageId, LastbloopController::DEFAULT_BONUS_COIN_COUNT);
    const Callback<> clear = {&Effects(), [this] {
                                  ClearStage();
                                  InGameDataManager::It().SendStageResult(InGameDataManager::WIN);
                              }};
    Effects().DisplayLevelClear({&Effects(), [=] {
                                     if (BlockTouchManager::AutoTouch)
                                         clear();
                                     else
                                         inLastbloop->Process(clear);
                                 }});
}

void InGameFlowManager::ClearStage()
{
    if (GameConfig::IsTester())
        return OnStageCleared(true);
    const MissionManager& mission = MissionManager::It();
    AnalyticsManager::Level_N_Clear(mission.TrimmedStageId());
    InGameDataManager::It().SaveClearInfoCache(mission.StageId, Effects().GetLastBloopCollectedCashCount());
    StageClearReport::Send(IsHeartRewardKept(), "E_NETWORK_ERROR_IN_STAGECLEAR",
                           {&Effects(), [this](bool isKnown) { OnStageCleared(isKnown); }});
}

void InGameFlowManager::OnStageCleared(bool isKnown)
{
    const Callback<> leave = {this, [=, this] {
                                  _closeEngine();
                                  MoveToWorldMap(isKnown);
                              }};
    if (!isKnown)
        return leave();
    InGameDataManager::It().OnStageCleared();
    Effects().DisplayStageSuccess(leave);
}

// ---- Lost

void InGameFlowManager::FailGame(bool isKeepPlayable, Callback<> onKeepPlaying)
{
    MissionManager& mission = MissionManager::It();
    _onKeepPlaying = std::move(onKeepPlaying);
    InGameItemManager::It().CancelClickBloopEffect();
    Publish(MessageStageDecided{.isCleared = false});
    if (mission.PopupOpened)
        return;
    if (GameConfig::INGAME_MAP_EDITOR)
        return Log::Info("Mission Fail");
    mission.PopupOpened = true;
    if (!GameConfig::INGAME_TESTER)
        AnalyticsManager::Level_N_Fail(mission.TrimmedStageId());
    OpenPopupStageFail(isKeepPlayable, false);
}

void InGameFlowManager::OpenPopupStageFail(bool isKeepPlayable, bool isReopenOnEvent)
{
    using EParam = PopupInGameFail::EParam;
    PopupManager::Instance().Show<PopupInGameFail>(
        {},
        {this,
         [=, this](const Hashtable& inAnswer) {
             OnFailPopupClosed(inAnswer.Get<std::string>(PopupInGameFail::PARAM_KEY_CLICK_BUTTON),
                               isKeepPlayable);
         }},
        {{EParam::B_KEY_KEEP_PLAYABLE, isKeepPlayable},
         {EParam::I_STAGE_ID, MissionManager::It().StageIdConverted()},
         {EParam::B_INDUCE_TO_CONTINUE, isReopenOnEvent}});
}

void InGameFlowManager::OnFailPopupClosed(const std::string& inAnswer, bool isKeepPlayable)
{
    // An axe that was still in the air has brought the last goal.
    if (IsLastbloop())
        return;
    if (inAnswer == PopupInGameFail::PARAM_KEY_CLICK_YES)
        KeepPlaying();
    else if (inAnswer != PopupInGameFail::PARAM_KEY_CLICK_NO_ON_REDUCE_TO_CONTINUE && isKeepPlayable &&
             IsReminderDue())
        OpenPopupStageFail(true, true);
    else
        GiveUp();
}

void InGameFlowManager::KeepPlaying()
{
    MissionManager& mission = MissionManager::It();
    if (mission.StageMode() == EStageMode::TIME)
        mission.SetRemainTime(MissionManager::PLUS_TIME_PLAY_ON);
    else
        mission.SetRemainTurn(MissionManager::PLUS_TURN_COUNT_PLAY_ON);
    mission.PopupOpened = false;
    InGameDataManager::It().AddUsedItemCount(GameEnums::EItemType::INGAME_PLUS_TURN, 1);
    _onKeepPlaying();
}

void InGameFlowManager::GiveUp()
{
    InGameDataManager::It().OnStageFailed();
    InGameDataManager::It().SendStageResult(InGameDataManager::FAIL);
    const Callback<> next = {&Effects(), [this] { OfferRestart(); }};
    InduceItemPurchaseController offer;
    if (offer.InducePopupRequired())
        offer.OpenPopup(next);
    else
        next();
}

// ---- Again, or home

void InGameFlowManager::OfferRestart()
{
    // Axes that the server hasn't heard of come first: the next try counts them anew.
    StageClearReport::Send(false, "E_NETWORK_ERROR", {&Effects(), [this](bool) { OpenStageRestartPopup(); }});
}

void InGameFlowManager::OpenStageRestartPopup()
{
    // The board may have brought the last goal meanwhile: then he stays for his star.
    if (IsLastbloop())
        return;
    if (!GameConfig::IsTester() && HeartSimulator::Instance().HeartCount() < 1 &&
        !InfinityHeartChecker::IsPlaying())
        return RestartGameScene(false);
    MissionManager::It().PopupOpened = true;
    // As the popup shows it, and the next try plays it.
    InGameStarter::Load(MissionManager::It().StageId);
    PopupManager::Instance().Show<PopupInGameRestart>(
        {}, {&Effects(), [=, this](const Hashtable& inAnswer) {
                 MissionManager::It().PopupOpened = false;
                 if (!IsLastbloop() && !inAnswer.Has(PopupInGameRestart::CLOSED_BY))
                     RestartGameScene(inAnswer.Get<bool>(PopupInGameRestart::PARAM_KEY_CLICK_BUTTON));
             }});
}

void InGameFlowManager::RestartGameScene(bool isRestart)
{
    _closeEngine();
    InGameDataManager::It().LastGameResult = int(EMissionResult::FAIL);
    if (!isRestart)
        return MoveToWorldMap(false);
    if (GameConfig::IsTester())
        return InGameStarter::Restart();

    std::vector<ServerCall> calls = {
        InGameItemManager::It().UseEquippedItems(MissionManager::It().TrimmedStageId())};
    if (!InfinityHeartChecker::IsPlaying())
        calls.push_back(Server::userAttr_heart_decr(1, false));
    Services.ShowLoading(true);
    Server::batch(calls).Send({&Effects(), [this](bool isSuccess) { OnRestartAnswered(isSuccess); }});
}

void InGameFlowManager::OnRestartAnswered(bool isSuccess)
{
    const ServerModel& model = ServerModel::Instance();
    Services.ShowLoading(false);
    if (isSuccess)
        return InGameStarter::Restart();
    SimplePopup::Alert(model.latestErrorMessage(),
                       {&Effects(), [this, isLost = !model.wasRefused()] { RestartGameScene(isLost); }});
}

void InGameFlowManager::MoveToWorldMap(bool isStageCleared)
{
    // Who tries out a stage has no world to go to: it begins anew.
    if (GameConfig::IsTester()) {
        InGameStarter::Load(MissionManager::It().StageId);
        return InGameStarter::Restart();
    }
    SceneParamManager::Instance().SetStageEndParam(isStageCleared);
    LoadingManager::Instance().LoadScene(ResourceName::SCENE_WORLDMAP, ELoadingType::DAILY_PICTURE, {},
                                         Callback<>::Free([] { InGameManagerHandler::Clear(false); }));
}
