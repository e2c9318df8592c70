#include "app/scenes/SceneParam.h"
#include "app/services/AnalyticsManager.h"
#include "events/EventController.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/items/GameEnums.h"
#include "puzzle/items/popups/PopupInGameFail.h"
#include "puzzle/items/popups/PopupInGameRestart.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/rules/EditorMessages.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/session/InGameManagerHandler.h"
#include "puzzle/session/InGameStarter.h"
#include "puzzle/session/StageClearReport.h"
#include "server/client/local/LocalDataManager.h"
#include "server/data/rows/Events.h"
#include "social/HeartSimulator.h"
#include "social/InfinityHeartChecker.h"
#include "ui/PopupManager.h"

namespace {

using ServerStatics::EEventCondition;

/// Who is called back through it isn't called any more when the stage has gone.
EffectLayer& Effects()
{
    return *LayerManager::It().EffectLayer;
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
    const auto* event = GameConfig::INGAME_TESTER
                            ? nullptr
                            : EventController::Current().FirstEvent(EEventCondition::COLLECT_WAFFLES);
    return event && InGameDataManager::It().GetCreatedSpecialBlockType(EBlockType::SPECIAL_CROSS) > 0 &&
           !LocalDataManager::Instance().GetUserData<bool>(PopupInGameFail::LOCAL_DATA_KEY_CHECKED +
                                                           ("_" + event->campaign));
}
} // namespace

// ---- Won

void MissionManager::ClearStage(Callback<> onLeaving)
{
    if (GameConfig::GAME_MAIN_TESTER || GameConfig::INGAME_TESTER)
        return ClearStageOnTester(onLeaving);
    AnalyticsManager::Level_N_Clear(TrimmedStageId());
    InGameDataManager::It().SaveClearInfoCache(StageId, Effects().GetLastBloopCollectedCashCount());
    StageClearReport::Send(IsHeartRewardKept(), "E_NETWORK_ERROR_IN_STAGECLEAR",
                           {&Effects(), [=, this](bool isKnown) { OnStageCleared(isKnown, onLeaving); }});
}

void MissionManager::ClearStageOnTester(Callback<> onLeaving)
{
    if (GameConfig::GAME_MAIN_TESTER)
        onLeaving();
    else
        OnStageCleared(true, onLeaving);
}

void MissionManager::OnStageCleared(bool isKnown, Callback<> onLeaving)
{
    const Callback<> leave = {&Effects(), [=, this] {
                                  onLeaving();
                                  MoveToWorldMap(isKnown);
                              }};
    if (!isKnown)
        return leave();
    InGameDataManager::It().OnStageCleared();
    Effects().DisplayStageSuccess(leave);
}

// ---- Lost

void MissionManager::FailMission(bool isKeepPlayable)
{
    if (PopupOpened)
        return;
    if (GameConfig::INGAME_MAP_EDITOR)
        return Publish(MessageEditorLog{"Mission Fail"});
    PopupOpened = true;
    if (!GameConfig::INGAME_TESTER)
        AnalyticsManager::Level_N_Fail(TrimmedStageId());
    OpenPopupStageFail(isKeepPlayable, false);
}

void MissionManager::OpenPopupStageFail(bool isKeepPlayable, bool isReopenOnEvent)
{
    using EParam = PopupInGameFail::EParam;
    const auto onClosed = [=, this](const Hashtable& inAnswer) {
        // An axe that was still in the air has brought the last goal.
        if (InGameFlowManager::It().IsLastbloop())
            return;
        const auto button = inAnswer.Get<std::string>(PopupInGameFail::PARAM_KEY_CLICK_BUTTON);
        if (button == PopupInGameFail::PARAM_KEY_CLICK_YES)
            OnClickedContinueOnFailPopup();
        else
            OnClickedExitOnFailPopup(button, isKeepPlayable);
    };
    PopupManager::Instance().Show<PopupInGameFail>({}, {&Effects(), onClosed},
                                                   {{EParam::B_KEY_KEEP_PLAYABLE, isKeepPlayable},
                                                    {EParam::I_STAGE_ID, StageIdConverted()},
                                                    {EParam::B_INDUCE_TO_CONTINUE, isReopenOnEvent}});
}

void MissionManager::OnClickedContinueOnFailPopup()
{
    if (_stageMode == EStageMode::TIME)
        SetRemainTime(PLUS_TIME_PLAY_ON);
    else
        SetRemainTurn(PLUS_TURN_COUNT_PLAY_ON);
    PopupOpened = false;
    InGameDataManager::It().AddUsedItemCount(GameEnums::EItemType::INGAME_PLUS_TURN, 1);
    InGameFlowManager::It().OnStageFailPopupClosed(EMissionResult::PLAY_ON);
}

void MissionManager::OnClickedExitOnFailPopup(const std::string& inAnswer, bool isKeepPlayable)
{
    if (inAnswer != PopupInGameFail::PARAM_KEY_CLICK_NO_ON_REDUCE_TO_CONTINUE && isKeepPlayable &&
        IsReminderDue())
        OpenPopupStageFail(true, true);
    else
        InGameFlowManager::It().OnStageFailPopupClosed(EMissionResult::FAIL);
}

// ---- Again, or home

void MissionManager::OpenStageRestartPopup(Callback<bool> onAnswered)
{
    PopupOpened = true;
    // As the popup shows it, and the next try plays it.
    InGameStarter::Load(StageId);
    PopupManager::Instance().Show<PopupInGameRestart>(
        {}, {&Effects(), [=, this](const Hashtable& inAnswer) {
                 // It comes again after the shop: until then he doesn't play on.
                 if (inAnswer.Has(PopupInGameRestart::CLOSED_BY))
                     return;
                 PopupOpened = false;
                 if (!InGameFlowManager::It().IsLastbloop())
                     onAnswered(inAnswer.Get<bool>(PopupInGameRestart::PARAM_KEY_CLICK_BUTTON));
             }});
}

void MissionManager::MoveToWorldMap(bool isStageCleared)
{
    if (GameConfig::GAME_MAIN_TESTER)
        return;
    if (GameConfig::INGAME_MAP_EDITOR) {
        Publish(MessageEditorLog{isStageCleared ? "Stage Clear" : "Stage Failed"});
        InGameManagerHandler::Clear(false);
        return Publish(MessagePlayTestLeft{});
    }
    SceneParamManager::Instance().SetStageEndParam(isStageCleared);
    InGameStarter::Leave();
}
