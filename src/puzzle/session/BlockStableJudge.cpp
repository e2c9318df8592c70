#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/ObstacleLayer.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/cleaner/CleanerEnergyManager.h"
#include "puzzle/items/cleaner/CleanerGaugeUI.h"
#include "puzzle/objects/FacilityManager.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/removal/BlockRemovalManager.h"
#include "puzzle/removal/CrossBlockManager.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/BlockSwapManager.h"
#include "puzzle/sliding/BlockSlidingManager.h"

static bool IsBoardAtRest()
{
    const BlockSlidingManager& sliding = BlockSlidingManager::It();
    return !sliding.HasMovingBlock() && !sliding.HasWatingBlock() &&
           !sliding.HasWatingAfterCreatingSpecial() && !sliding.IsAllStopped() &&
           !BlockSwapManager::It().HasSwappingBlock() && !BlockRemovalManager::It().HasRemovingBlock() &&
           !CrossBlockManager::It().GetActiveObjectCount() && LayerManager::It().BlockLayer->IsStable() &&
           LayerManager::It().ObstacleLayer->IsStable() && !LayerManager::It().EffectLayer->IsShuffling &&
           !FacilityManager::It().HasFlyingDrone() &&
           !LayerManager::It().InGameUI->CleanerGaugeUI()->IsCreatingCleaner();
}

BlockStableJudge& BlockStableJudge::It()
{
    static BlockStableJudge judge;
    return judge;
}

void BlockStableJudge::Init(Callback<> onStable)
{
    *this = {};
    _onStable = std::move(onStable);
}

void BlockStableJudge::Look()
{
    _stableJudgeRequired = true;
    _isStable = false;
}

void BlockStableJudge::AdvanceTime()
{
    // Neither water nor the end of the time comes before an axe that is on its way.
    if (!_stableJudgeRequired || InGameItemManager::It().IsEffectDisplaying())
        return;
    // The goal panel was to show some items together with the next one. On a board at rest there is no next
    // one.
    if (IsBoardAtRest())
        MissionManager::It().ShowLazyUpdateItems();
    if (!CheckStable(true) || ++_stableJudgeCount < STABLE_JUDGE_FRAME_COUNT)
        return;
    _stableJudgeCount = 0;
    BlockSlidingManager::It().ClearMovingDic();
    BlockSlidingManager::It().SlideAllBlocks();
    if (!CheckStable(true))
        return;
    _stableJudgeRequired = false;
    _onStable();
}

bool BlockStableJudge::CheckStable(bool inDeepCheck)
{
    return IsBoardAtRest() && MissionManager::It().CheckMissionCountSynced() &&
           !(inDeepCheck && CleanerEnergyManager::It().IsFull());
}
