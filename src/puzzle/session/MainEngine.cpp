#include "puzzle/session/MainEngine.h"
#include "base/Lists.h"
#include "engine/Clock.h"
#include "engine/input/Input.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/BlockTriggerManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/LastbloopController.h"
#include "puzzle/items/cleaner/CleanerEnergyManager.h"
#include "puzzle/items/cleaner/RobotCleanerManager.h"
#include "puzzle/items/tutorial/IngameTutoManager.h"
#include "puzzle/objects/FacilityManager.h"
#include "puzzle/objects/WeatherManager.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/removal/BlockRemovalManager.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/rules/BlockPlantManager.h"
#include "puzzle/rules/BlockRemovalInfoMaker.h"
#include "puzzle/rules/GravityManager.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/rules/UnslidableBlockManager.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/BlockSwapManager.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/session/InGamePassedTimeManager.h"
#include "puzzle/session/MissionBlockManager.h"
#include "puzzle/sliding/BlockSlidingManager.h"
#include "puzzle/testing/AutoPlayManager.h"
#include "puzzle/testing/TestManager.h"

COMPONENT(MainEngine);

void MainEngine::Fields(FieldList& f)
{
    f("LastbloopController", _lastbloopController);
}

void MainEngine::InitEngine()
{
    BlockStableJudge::It().Init({this, &MainEngine::OnStable});
    BlockTouchManager::It().Init();
    FacilityManager::It().Init({this, &MainEngine::CheckObjectStep});
    BlockBoardManager::It().Init();
    UnslidableBlockManager::It().Init();
    BlockPlantManager::It().Init();
    GravityManager::It().Init();
    CleanerEnergyManager::It().Init();
    BlockTriggerManager::It().Init();
    RobotCleanerManager::It().Init();
    InGameItemManager::It().Init();
    InGameDataManager::It().Init();
    MissionBlockManager::It().Init();
    WeatherManager::It().Init();
    InGameFlowManager::It().Init({this, &MainEngine::CloseEngine});
    SetTouchable(GameConfig::INGAME_MAP_EDITOR || GameConfig::GAME_MAIN_TESTER);
    SetEnabled(true);
}

void MainEngine::CloseEngine()
{
    SetEnabled(false);
    SetTouchable(false);
    ClearData();
    BlockStableJudge::It().Clear();
    _lastbloopController->Clear();
}

void MainEngine::ClearData()
{
    if (const auto& effects = LayerManager::It().EffectLayer)
        effects->StopHint();
    BlockTouchManager::It().Clear();
    _blockShuffler.Clear();
}

void MainEngine::SetTouchable(bool isTouchable)
{
    BlockTouchManager::It().IsTouchable = isTouchable;
}

void MainEngine::OnTestButtonTouched()
{
    TestManager::It().OnTestButtonTouched();
}

void MainEngine::OnUpdate()
{
    BlockSlidingManager::It().AdvanceTime(Clock::SmoothDelta());
    BlockStableJudge::It().AdvanceTime();
    InGamePassedTimeManager::It().AdvancedTime();
    UpdateClock();
    EndForsakenAim();

    BlockTouchManager& touch = BlockTouchManager::It();
    // The stage may have ended above.
    if (!IsEnabled() || !touch.CheckTouchable())
        return;
    switch (const ETouchResult result = touch.Detect()) {
    case ETouchResult::NOT_DEFINED:
        break;
    case ETouchResult::NONE:
        if (touch.IsShootingCleaner())
            IngameTutoManager::It().SetStatus(EIngameTutoStatus::DRAG_START);
        break;
    case ETouchResult::DRAG:
        LayerManager::It().EffectLayer->StopHint();
        RobotCleanerManager::It().DisplayTargetEffect(touch.PrevTouchIndex(), touch.DragPos());
        break;
    case ETouchResult::DRAG_END:
        ProcessDragEndResult(touch.PrevTouchIndex(), touch.DragPos());
        break;
    case ETouchResult::SWAP:
    case ETouchResult::TOUCH:
        InGamePassedTimeManager::It().ResetInteractedTime();
        ProcessTouchResult(result);
        break;
    }
}

// The clock of a time stage starts with the first move or axe, not with what was taken along.
void MainEngine::UpdateClock()
{
    MissionManager& mission = MissionManager::It();
    if (mission.StageMode() != EStageMode::TIME || InGameFlowManager::It().IsLastbloop() ||
        mission.IsTimeFinished() ||
        (mission.UsedTurn == 0 && !InGameItemManager::It().GetItemUsedCount(GameEnums::EItemType::INGAME_AX)))
        return;
    mission.UpdateRemainTime();
    if (!mission.IsTimeFinished())
        return;
    if (BlockStableJudge::It().IsStable() && BlockStableJudge::CheckStable(true))
        CheckMissionResult();
    else
        BlockStableJudge::It().Look();
}

// ---- The player

// A finger may leave while touch isn't read. The board would stay dark then, and a lesson would wait for the
// end of a drag that can't begin again.
void MainEngine::EndForsakenAim()
{
    BlockTouchManager& touch = BlockTouchManager::It();
    IngameTutoManager& tutorial = IngameTutoManager::It();
    if (touch.IsShootingCleaner() && !AutoPlayManager::It().IsPlaying() && Input::Touches().empty())
        touch.ClearCleanerData();
    if (!touch.IsShootingCleaner() && tutorial.IsWatingFor(EIngameTutoStatus::CLEANER_DRAG_TUTO) &&
        !tutorial.IsWatingFor(EIngameTutoStatus::DRAG_START) && !tutorial.IsWatingForIdle())
        tutorial.ShowPreviousScene();
}

void MainEngine::ProcessTouchResult(ETouchResult inResult)
{
    BlockTouchManager& touch = BlockTouchManager::It();
    const IngameTutoManager& tutorial = IngameTutoManager::It();
    const int src = touch.PrevTouchIndex(), dst = touch.CurrTouchIndex();
    const int item = InGameItemManager::It().ActiveItem();
    if (!tutorial.IsTouchableIndex(dst))
        return touch.Clear();
    if (inResult == ETouchResult::TOUCH) {
        if (item == InGameItemManager::NO_ITEM) {
            RemoveSpecialBlock(dst);
        } else if (InGameItemManager::It().CheckRemovableByItem(dst)) {
            BlockStableJudge::It().Look();
            UseInGameItem(item, dst);
        } else {
            // The tap stays, and is offered again until the next touch.
            return;
        }
    } else if (tutorial.CheckSwapTutoValid(src, dst) && item == InGameItemManager::NO_ITEM) {
        if (touch.TouchBlockRequiredNextTurn())
            SetTouchable(false);
        BlockSwapManager::It().SwapBlocks(src, dst, false, {this, &MainEngine::OnSwapped});
    }
    touch.Clear();
}

void MainEngine::RemoveSpecialBlock(int inIndex)
{
    IngameTutoManager& tutorial = IngameTutoManager::It();
    if (!BlockRemovalManager::It().IsRemovableBlockByTouch(inIndex) ||
        (tutorial.IsPlaying() &&
         !(tutorial.IsWatingFor(EIngameTutoStatus::SPECIAL_BLOCK_TOUCHED) && tutorial.SceneTransionable())))
        return;
    const auto blast = BlockRemovalInfoMaker::CreateSpecialRemovalInfo(inIndex, -1);
    if (!blast)
        return;
    if (BlockTouchManager::It().TouchBlockRequiredNextTurn())
        SetTouchable(false);
    BlockRemovalManager::It().RemoveMatchedBlockInfo(*blast);
    MissionManager::It().UpdateTurn();
    OnBlockMatched(blast->Indice);
    tutorial.SetStatus(EIngameTutoStatus::SPECIAL_BLOCK_TOUCHED);
    LayerManager::It().EffectLayer->StopHint();
}

void MainEngine::UseInGameItem(int inItemId, int inIndex)
{
    InGameItemManager::It().UseItem(inItemId);
    if (inItemId != GameEnums::EItemType::INGAME_AX)
        return;
    // A lesson stops asking for it while it is still on its way.
    if (IngameTutoManager::It().IsWatingFor(EIngameTutoStatus::ITEM_REMOVE_AT_USED))
        IngameTutoManager::It().HideAll();
    InGameItemManager::It().DisplayClickBloop(
        inIndex, {this, [=, this] {
                      LayerManager::It().InGameUI->UnselectAxButton();
                      BlockRemovalManager::It().RemoveAt(inIndex, EBlockRemovalType::REMOVE_ONLY_AT);
                      IngameTutoManager::It().SetStatus(EIngameTutoStatus::ITEM_REMOVE_AT_USED);
                      SetIdle(true);
                  }});
}

void MainEngine::ProcessDragEndResult(int inIndex, Vec2 inPosition)
{
    BlockTouchManager::It().Clear();
    if (InGameItemManager::It().ActiveItem() != InGameItemManager::NO_ITEM)
        return InGameItemManager::It().CancelClickBloopEffect();

    RobotCleanerManager& cleaner = RobotCleanerManager::It();
    IngameTutoManager& tutorial = IngameTutoManager::It();
    if (tutorial.IsWatingFor(EIngameTutoStatus::CLEANER_DRAG_TUTO)) {
        if (!Lists::Has(cleaner.RemovableIndice(), IngameTutoManager::CLEANER_TUTO_TARGET_INDEX)) {
            cleaner.HideTargetEffect();
            return tutorial.ShowPreviousScene();
        }
        tutorial.SetStatus(EIngameTutoStatus::CLEANER_DRAG_TUTO);
    }
    if (!cleaner.ShootCleaner(inIndex, inPosition))
        return cleaner.HideTargetEffect();
    if (BlockTouchManager::It().TouchBlockRequiredNextTurn())
        SetTouchable(false);
    LayerManager::It().EffectLayer->StopHint();
    MissionManager::It().UpdateTurn();
    tutorial.SetStatus(EIngameTutoStatus::DRAG_END);
}

void MainEngine::KeepSwappingByTutorial(int inLhsIndex, int inRhsIndex)
{
    OnSwapped(inLhsIndex, inRhsIndex, EBlockSwapResult::SWAPPED);
}

void MainEngine::OnSwapped(int inSrcIndex, int inDstIndex, int inResult)
{
    IngameTutoManager& tutorial = IngameTutoManager::It();
    BlockTouchManager& touch = BlockTouchManager::It();
    // A second swipe while the blocks still move is refused: it isn't the swap that the lesson waits for.
    if (inResult != EBlockSwapResult::NOT_SWAPPABLE &&
        tutorial.IsWatingFor(EIngameTutoStatus::WAIT_AFTER_SWAP))
        return tutorial.SetStatus(EIngameTutoStatus::WAIT_AFTER_SWAP);
    if (inResult == EBlockSwapResult::NOT_SWAPPABLE) {
        if (touch.TouchBlockRequiredNextTurn())
            SetTouchable(true);
        return touch.Clear();
    }

    const auto matches = BlockBoardManager::It().GetMatchedBlockInfos(inSrcIndex, inDstIndex);
    if (matches.empty() && inResult == EBlockSwapResult::SWAPPED) {
        touch.Clear();
        if (TestManager::It().IsFreeSwapMode())
            return SetIdle(false);
        return BlockSwapManager::It().SwapBlocks(inSrcIndex, inDstIndex, true,
                                                 {this, &MainEngine::OnSwapped});
    }
    if (!matches.empty()) {
        MissionManager::It().ComboCount = 0;
        MissionManager::It().UpdateTurn();
    }
    BlockSlidingManager::It().KeepMovingAfterSwap(matches, inSrcIndex, inDstIndex, inResult);
    if (matches.empty()) {
        tutorial.SetStatus(EIngameTutoStatus::SWAP_NOT_MATCHED);
        return SetIdle(false);
    }

    BlockRemovalManager::It().RemoveMatchedBlockInfos(matches);
    // Something has fallen into place while the blocks went back.
    if (inResult == EBlockSwapResult::RETURN)
        return BlockStableJudge::It().Look();
    LayerManager::It().BlockLayer->CheckSwappedTriggerBlock(inSrcIndex, inDstIndex);
    std::vector<int> indice;
    for (const BlockRemovalInfo& match : matches)
        for (int index : match.Indice)
            Lists::AddOnce(indice, index);
    OnBlockMatched(indice);
    tutorial.SetStatus(EIngameTutoStatus::SWAP_MATCHED);
}

bool MainEngine::HasObjectStepNotAllowingSwap() const
{
    return FacilityManager::It().IsFacilityStepNotAllowingSwap();
}

void MainEngine::OnBlockMatched(const std::vector<int>& inIndice)
{
    if (HasObjectStepNotAllowingSwap())
        SetTouchable(false);
    MissionBlockManager::It().OnBlockMatched(inIndice);
    BlockBoardManager::It().HintFinder.ClearHint();
    BlockStableJudge::It().Look();
}

// ---- The end of a move

// Rain and facilities end with a look of the judge, which leads back here.
void MainEngine::OnStable()
{
    if (InGameFlowManager::It().IsLastbloop())
        return;
    if (WeatherManager::It().Process())
        BlockBoardManager::It().HintFinder.ClearHint();
    else
        CheckObjectStep();
}

void MainEngine::CheckObjectStep()
{
    if (FacilityManager::It().Process())
        BlockBoardManager::It().HintFinder.ClearHint();
    else
        SetIdle(true);
}

void MainEngine::SetIdle(bool isOneCycleComplete)
{
    // The judge leads back here, after its last sweep.
    if (BlockStableJudge::It().IsLooking() || !BlockStableJudge::CheckStable(true))
        return;
    if (isOneCycleComplete)
        CheckMissionResult();
    else
        ReadyForNext();
}

void MainEngine::CheckMissionResult()
{
    switch (MissionManager::It().CheckClearOrFail()) {
    case EMissionResult::CLEAR:
        return InGameFlowManager::It().ClearGame(_lastbloopController);
    case EMissionResult::FAIL:
        return InGameFlowManager::It().FailGame(_blockShuffler.CanGoOn(),
                                                {this, &MainEngine::OnClickedKeepPlayingOnFailPopup});
    default:
        return ReadyForNext();
    }
}

void MainEngine::OnClickedKeepPlayingOnFailPopup()
{
    ClearData();
    ReadyForNext();
}

void MainEngine::ReadyForNext()
{
    BlockSlidingManager::It().ClearVelocityInfo();
    BlockTouchManager::It().Clear();
    if (BlockBoardManager::It().CheckMatchingBlockExist())
        OnOneFlowCompleted();
    else
        _blockShuffler.Shuffle({this, &MainEngine::OnShuffled});
}

void MainEngine::OnShuffled(bool isPlayable)
{
    if (isPlayable)
        OnOneFlowCompleted();
    else
        InGameFlowManager::It().FailGame(false, {this, &MainEngine::OnClickedKeepPlayingOnFailPopup});
}

void MainEngine::OnOneFlowCompleted()
{
    IngameTutoManager& tutorial = IngameTutoManager::It();
    BlockStableJudge::It().SetStable();
    tutorial.SetStatus(EIngameTutoStatus::ONE_CYCLE_COMPLETED);
    if (!MissionManager::It().MissionCleared() && !tutorial.IsPlaying())
        LayerManager::It().EffectLayer->StartHint();
    SetTouchable(true);
    if (!tutorial.IsPlaying() && tutorial.BeginningTurn() == MissionManager::It().RemainTurn()) {
        LayerManager::It().EffectLayer->StopHint();
        tutorial.ShowTutorial();
    }
}
