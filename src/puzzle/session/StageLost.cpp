#include "app/popups/SimplePopup.h"
#include "app/scenes/LoadingManager.h"
#include "app/scenes/SceneParam.h"
#include "app/services/AnalyticsManager.h"
#include "engine/Scenes.h"
#include "events/EventController.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/StageFee.h"
#include "puzzle/items/popups/InduceItemPurchaseController.h"
#include "puzzle/items/popups/PopupInGameExit.h"
#include "puzzle/items/popups/PopupInGameFail.h"
#include "puzzle/items/popups/PopupInGameRestart.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/rules/EditorMessages.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/session/InGameManagerHandler.h"
#include "puzzle/session/InGameStarter.h"
#include "puzzle/testing/TestManager.h"
#include "server/client/local/LocalDataManager.h"
#include "server/client/model/ServerModel.h"
#include "server/data/rows/Events.h"
#include "social/HeartSimulator.h"
#include "social/InfinityHeartChecker.h"
#include "ui/PopupManager.h"

// What follows when a stage is lost, in the order in which it happens, and the ways out of one that has
// ended.

namespace {

enum class EWayOut { TOWN, PICKER, ANEW, EDITOR, NOWHERE };

/// Where a stage leads that has ended: to where it was started.
EWayOut WayOut()
{
    return GameConfig::GAME_MAIN_TESTER     ? EWayOut::NOWHERE
           : GameConfig::INGAME_MAP_EDITOR  ? EWayOut::EDITOR
           : TestManager::It().IsStageAlone ? EWayOut::ANEW
           : GameConfig::INGAME_TESTER      ? EWayOut::PICKER
                                            : EWayOut::TOWN;
}

/// Owns the callbacks below: they go with the stage.
EffectLayer& Effects()
{
    return *LayerManager::It().EffectLayer;
}

/// A step of him who has lost or gives up. It isn't taken any more when blocks or an axe that were still in
/// the air have brought the last goal: then he stays for his star.
template <class... Args, class F> Callback<Args...> UnlessWon(F inStep)
{
    return {&Effects(), [=](Args... inArgs) {
                if (!InGameFlowManager::It().IsLastbloop() && !MissionManager::It().MissionCleared())
                    inStep(inArgs...);
            }};
}

/// The player would lose what he has made for the event, and hasn't asked not to be told.
bool IsReminderDue()
{
    const auto* event =
        GameConfig::INGAME_TESTER
            ? nullptr
            : EventController::Current().FirstEvent(ServerStatics::EEventCondition::COLLECT_WAFFLES);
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

void InGameFlowManager::FailGame(bool isKeepPlayable, Callback<> onKeepPlaying)
{
    _onKeepPlaying = std::move(onKeepPlaying);
    InGameItemManager::It().CancelClickBloopEffect();
    Publish(MessageStageDecided{.isCleared = false});
    MissionManager::It().FailMission(isKeepPlayable);
}

void MissionManager::FailMission(bool isKeepPlayable)
{
    if (PopupOpened)
        return;
    if (GameConfig::INGAME_MAP_EDITOR)
        return Publish(MessageEditorLog{"Mission Fail"});
    PopupOpened = true;
    if (!GameConfig::INGAME_TESTER)
        AnalyticsManager::Level_N_Fail(TrimmedStageId());
    // The last blocks have fallen behind the question whether he leaves.
    if (const auto question = PopupManager::Instance().GetPopup<PopupInGameExit>())
        question->Close();
    OpenPopupStageFail(isKeepPlayable, false);
}

void MissionManager::OpenPopupStageFail(bool isKeepPlayable, bool isReopenOnEvent)
{
    using EParam = PopupInGameFail::EParam;
    const auto onClosed = [=, this](const Hashtable& inAnswer) {
        const auto button = inAnswer.Get<std::string>(PopupInGameFail::PARAM_KEY_CLICK_BUTTON);
        if (button == PopupInGameFail::PARAM_KEY_CLICK_YES)
            OnClickedContinueOnFailPopup();
        else
            OnClickedExitOnFailPopup(button, isKeepPlayable);
    };
    PopupManager::Instance().Show<PopupInGameFail>({}, UnlessWon<const Hashtable&>(onClosed),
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

void InGameFlowManager::OnStageFailPopupClosed(EMissionResult inResult)
{
    if (inResult == EMissionResult::PLAY_ON)
        _onKeepPlaying();
    else if (inResult == EMissionResult::FAIL)
        GiveUp();
}

void InGameFlowManager::GiveUp()
{
    InGameDataManager::It().OnStageFailed();
    InGameDataManager::It().SendStageResult(InGameDataManager::FAIL);
    if (WayOut() == EWayOut::NOWHERE) {
        InGameManagerHandler::Clear(true);
        return RestartGameSceneForEditor();
    }
    InduceItemPurchaseController offer;
    if (offer.InducePopupRequired())
        offer.OpenPopup(UnlessWon<>([this] { ProcessFailStep(); }));
    else
        ProcessFailStep();
}

// ---- Again, or home

void InGameFlowManager::AskForRestart(bool needsHeart)
{
    // A new try would leave the level editor, and the level with it.
    if (WayOut() == EWayOut::EDITOR)
        return RestartGameScene(false);
    MissionManager::It().PopupOpened = true;
    RequestUsedAxItemCallOnFail(needsHeart);
}

// Before the next try takes axes along, the server knows how many are left.
void InGameFlowManager::RequestUsedAxItemCallOnFail(bool needsHeart)
{
    InGameDataManager::It().ReportUsedAxItems(UnlessWon<bool>([=, this](bool isReported) {
        if (isReported)
            return OfferRestart(needsHeart);
        SimplePopup::Alert("E_NETWORK_ERROR",
                           UnlessWon<>([=, this] { RequestUsedAxItemCallOnFail(needsHeart); }),
                           {.isLoadingLayer = true});
    }));
}

void InGameFlowManager::OfferRestart(bool needsHeart)
{
    // A stage without a player has nowhere else to go.
    const bool hasPlayer = WayOut() == EWayOut::TOWN || WayOut() == EWayOut::PICKER;
    if (needsHeart && hasPlayer && HeartSimulator::Instance().HeartCount() < 1 &&
        !InfinityHeartChecker::IsPlaying())
        return RestartGameScene(false);
    MissionManager::It().OpenStageRestartPopup({this, &InGameFlowManager::RestartGameScene});
}

void MissionManager::OpenStageRestartPopup(Callback<bool> onAnswered)
{
    // The popup shows this level anew, and the next try plays it.
    InGameStarter::Load(StageId);
    PopupManager::Instance().Show<PopupInGameRestart>(
        {}, UnlessWon<const Hashtable&>([=](const Hashtable& inAnswer) {
            // When the player has left for the shop, the popup comes again, and answers then.
            if (!inAnswer.Has(PopupInGameRestart::CLOSED_BY))
                onAnswered(inAnswer.Get<bool>(PopupInGameRestart::PARAM_KEY_CLICK_BUTTON));
        }));
}

void InGameFlowManager::RestartGameScene(bool isRestart)
{
    if (isRestart || WayOut() != EWayOut::NOWHERE)
        _closeEngine();
    InGameDataManager::It().LastGameResult = int(EMissionResult::FAIL);
    if (!isRestart)
        return MissionManager::It().MoveToWorldMap(false);
    if (WayOut() != EWayOut::TOWN)
        return InGameStarter::Restart();

    StageFee::Due(MissionManager::It().TrimmedStageId(), true)
        .SendBehindSpinner({&Effects(), [this](bool isSuccess) { OnRestartAnswered(isSuccess); }});
}

void InGameFlowManager::OnRestartAnswered(bool isSuccess)
{
    if (!isSuccess)
        return SimplePopup::Alert(ServerModel::Instance().latestErrorMessage(),
                                  {&Effects(), [this] { RestartGameScene(StageFee::IsOpen()); }});
    StageFee::TakeItems();
    InGameStarter::Restart();
}

void InGameFlowManager::RestartGameSceneForEditor()
{
    StageDataManager::It().InitStageForTest();
    SceneParamManager::Instance().SetStageStartParam();
    Scenes::Load(ResourceName::SCENE_GAMEMAIN);
}

// Also the way out of a stage that is won.
void MissionManager::MoveToWorldMap(bool isStageCleared)
{
    const auto clear = [] { InGameManagerHandler::Clear(false); };
    SceneParamManager::Instance().SetStageEndParam(isStageCleared);
    switch (WayOut()) {
    case EWayOut::TOWN:
        return LoadingManager::Instance().LoadScene(ResourceName::SCENE_WORLDMAP, ELoadingType::DAILY_PICTURE,
                                                    {}, Callback<>::Free(clear));
    case EWayOut::PICKER:
        clear();
        return Scenes::Load(ResourceName::SCENE_INGAME_TESTER);
    case EWayOut::ANEW:
        InGameStarter::Load(StageId);
        return InGameStarter::Restart();
    case EWayOut::EDITOR:
        Publish(MessageEditorLog{isStageCleared ? "Stage Clear" : "Stage Failed"});
        clear();
        return Publish(MessagePlayTestLeft{});
    case EWayOut::NOWHERE:
        // There is nowhere to go: the player goes on with this board.
        PopupOpened = false;
    }
}
