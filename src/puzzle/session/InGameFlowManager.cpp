/*
 * Carries a decided stage to the next scene as a chain of callbacks. A win locks the board and
 * then lets the celebration, the bonus and `MissionManager` follow one another. A loss goes to
 * `MissionManager` first; OnStageFailPopupClosed then either resumes play through the stored
 * callback or records the failure and goes on to the offer of an item and of a new try. A new try
 * and the way home both pass through RestartGameScene. Init must have stored the callback that
 * closes the engine before a stage can end.
 */
#include "puzzle/session/InGameFlowManager.h"
#include "app/popups/SimplePopup.h"
#include "app/scenes/SceneParam.h"
#include "engine/Scenes.h"
#include "foundation/GameServices.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/LastbloopController.h"
#include "puzzle/items/StageFee.h"
#include "puzzle/items/cleaner/RobotCleanerManager.h"
#include "puzzle/items/popups/InduceItemPurchaseController.h"
#include "puzzle/presentation/effects/BlockEffector.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/rules/EditorMessages.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameManagerHandler.h"
#include "puzzle/session/InGameStarter.h"
#include "puzzle/testing/AutoPlayManager.h"
#include "puzzle/testing/TestManager.h"
#include "server/client/model/ServerModel.h"
#include "social/HeartSimulator.h"
#include "social/InfinityHeartChecker.h"
#include "ui/PopupManager.h"

namespace {

/// Who is called back through it isn't called any more when the stage has gone.
EffectLayer& Effects()
{
    return *LayerManager::It().EffectLayer;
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
    // The status changes before anything else: OfferRestart looks at IsLastbloop, so a lost stage
    // that is still waiting for the server's answer gives way to a win that comes in the meantime.
    CurrentStatus = EInGameFlowState::LASTBLOOP;
    BlockTouchManager::It().IsTouchable = false;
    // The level editor only gets two log messages. The status and the touch lock above are already
    // set then, but nothing is saved, sent or celebrated.
    if (GameConfig::INGAME_MAP_EDITOR) {
        Publish(MessageEditorLog{"STAGE CLEAR"});
        return Publish(MessageEditorLog{data.GetStageResultJsonData(InGameDataManager::WIN).ToText()});
    }

    InGameItemManager::It().SetUsable(false);
    data.SetRemainTurnOnClear();
    Publish(MessageStageDecided{.isCleared = true});
    LayerManager::It().InGameUI->SetUIButtonTouchable(false);
    PopupManager::Instance().CloseAll(false);
    TurnOffActiveEffects();
    // Who is thrown out of the game from here on gets his star at the next start.
    if (!GameConfig::IsTester())
        data.SaveClearInfoCache(MissionManager::It().StageId, LastbloopController::DEFAULT_BONUS_COIN_COUNT);
    // Both branches below end in this callback: auto play goes to it straight from the
    // celebration, otherwise the bonus runs first and calls it when it is through.
    const Callback<> clear = {&Effects(), [this] {
                                  MissionManager::It().ClearStage(_closeEngine);
                                  InGameDataManager::It().SendStageResult(InGameDataManager::WIN);
                              }};
    Effects().DisplayLevelClear({&Effects(), [=] {
                                     if (AutoPlayManager::It().IsPlaying())
                                         clear();
                                     else
                                         inLastbloop->Process(clear);
                                 }});
}

void InGameFlowManager::TurnOffActiveEffects()
{
    InGameItemManager::It().CancelClickBloopEffect();
    RobotCleanerManager::It().HideTargetEffect();
    LayerManager::It().BlockLayer->Effector().TurnOffEffects();
}

// ---- Lost

void InGameFlowManager::FailGame(bool isKeepPlayable, Callback<> onKeepPlaying)
{
    // Stored before FailMission, because PLAY_ON in OnStageFailPopupClosed runs it. The next
    // failure overwrites it.
    _onKeepPlaying = std::move(onKeepPlaying);
    InGameItemManager::It().CancelClickBloopEffect();
    Publish(MessageStageDecided{.isCleared = false});
    MissionManager::It().FailMission(isKeepPlayable);
}

// PLAY_ON leaves the failure count and the server's log alone, as the same run goes on. Any value
// but these two does nothing.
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
    // On the built-in board nobody is asked: the managers are cleared as for a restart and the
    // scene is loaded again at once.
    if (GameConfig::GAME_MAIN_TESTER) {
        InGameManagerHandler::Clear(true);
        return RestartGameSceneForEditor();
    }
    // The way on is the same with and without the offer: ProcessFailStep, which asks for a new try
    // that needs a heart.
    const Callback<> next = {&Effects(), [this] { ProcessFailStep(); }};
    InduceItemPurchaseController offer;
    if (offer.InducePopupRequired())
        offer.OpenPopup(next);
    else
        next();
}

// ---- Again, or home

void InGameFlowManager::AskForRestart(bool needsHeart)
{
    // A new try would leave the level editor, and the level with it.
    if (GameConfig::INGAME_MAP_EDITOR)
        return RestartGameScene(false);
    // Set before the server is asked, so it already holds while the answer is awaited and not only
    // once the popup is there.
    MissionManager::It().PopupOpened = true;
    RequestUsedAxItemCallOnFail({&Effects(), [=, this] { OfferRestart(needsHeart); }});
}

// Before the next try takes axes along, the server knows how many are left.
void InGameFlowManager::RequestUsedAxItemCallOnFail(Callback<> onReported)
{
    // The answer and the repetition are bound to this manager, which lives as long as the program.
    // That the stage may have gone is covered by onReported, which AskForRestart binds to the
    // effect layer.
    InGameDataManager::It().ReportUsedAxItems(
        {this, [=, this](bool isReported) {
             if (isReported)
                 return onReported();
             // The alert leads back to the same question, without a limit: no new try is offered
             // until the report has succeeded.
             SimplePopup::Alert("E_NETWORK_ERROR",
                                {this, [=, this] { RequestUsedAxItemCallOnFail(onReported); }},
                                {.isLoadingLayer = true});
         }});
}

void InGameFlowManager::OfferRestart(bool needsHeart)
{
    // The board may have brought the last goal meanwhile: then he stays for his star.
    if (IsLastbloop())
        return;
    // A stage without a player has nowhere else to go.
    const bool hasPlayer = !GameConfig::GAME_MAIN_TESTER && !TestManager::It().IsStageAlone;
    // With 0 hearts and no infinite ones running, the player goes home without seeing the popup;
    // with 1 heart he sees it. When needsHeart is false, the hearts aren't looked at.
    if (needsHeart && hasPlayer && HeartSimulator::Instance().HeartCount() < 1 &&
        !InfinityHeartChecker::IsPlaying())
        return RestartGameScene(false);
    MissionManager::It().OpenStageRestartPopup({this, &InGameFlowManager::RestartGameScene});
}

void InGameFlowManager::RestartGameScene(bool isRestart)
{
    // The built-in board is never left.
    if (isRestart || !GameConfig::GAME_MAIN_TESTER)
        _closeEngine();
    // Set for a new try as well as for the way home, since the run that ends here is lost in both
    // cases.
    InGameDataManager::It().LastGameResult = int(EMissionResult::FAIL);
    if (!isRestart)
        return MissionManager::It().MoveToWorldMap(false);
    if (GameConfig::IsTester())
        return InGameStarter::Restart();

    // The engine is closed by now, but the scene changes only after the server has accepted the
    // fee.
    StageFee::Due(MissionManager::It().TrimmedStageId(), true)
        .SendBehindSpinner({&Effects(), [this](bool isSuccess) { OnRestartAnswered(isSuccess); }});
}

void InGameFlowManager::OnRestartAnswered(bool isSuccess)
{
    // After a refusal the whole step runs again, as a new try if the stage can still be paid for,
    // otherwise as the way home. The engine's closing callback is then called a second time and
    // has to bear that.
    if (!isSuccess)
        return SimplePopup::Alert(ServerModel::Instance().latestErrorMessage(),
                                  {&Effects(), [this] { RestartGameScene(StageFee::IsOpen()); }});
    // The chosen items are taken only after the server's yes, so a refused try costs none.
    StageFee::TakeItems();
    InGameStarter::Restart();
}

void InGameFlowManager::RestartGameSceneForEditor()
{
    StageDataManager::It().InitStageForTest();
    SceneParamManager::Instance().SetStageStartParam();
    Scenes::Load(ResourceName::SCENE_GAMEMAIN);
}
