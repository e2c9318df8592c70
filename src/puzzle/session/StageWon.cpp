#include "app/services/AnalyticsManager.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/LastbloopController.h"
#include "puzzle/items/cleaner/RobotCleanerManager.h"
#include "puzzle/presentation/effects/BlockEffector.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/rules/EditorMessages.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/session/StageClearReport.h"
#include "puzzle/testing/AutoPlayManager.h"
#include "social/HeartSimulator.h"
#include "social/InfinityHeartChecker.h"
#include "ui/PopupManager.h"

// What follows when a stage is won, in the order in which it happens.

namespace {

/// Owns the callbacks below: they go with the stage.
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
} // namespace

void InGameFlowManager::ClearGame(Ref<LastbloopController> inLastbloop)
{
    InGameDataManager& data = InGameDataManager::It();
    CurrentStatus = EInGameFlowState::LASTBLOOP;
    BlockTouchManager::It().IsTouchable = false;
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
