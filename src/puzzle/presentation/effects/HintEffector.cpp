#include "puzzle/presentation/effects/HintEffector.h"
#include "base/Log.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/items/tutorial/IngameTutoManager.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/session/InGameFlowManager.h"

COMPONENT(HintEffector);

void HintEffector::StartEffect()
{
    if (_isStarted)
        return;
    if (IngameTutoManager::It().IsPlaying()) {
        ClearHintEffect();
        DisplayHintEffect();
        return;
    }
    _isStarted = true;
    _playingRoutine = StartRoutine(Co_DisplayHint());
}

Routine HintEffector::Co_DisplayHint()
{
    constexpr float PATIENCE = 3;
    if (!BlockBoardManager::It().HintFinder.IsUniqueHint())
        co_await Seconds{PATIENCE};
    DisplayHintEffect();
}

void HintEffector::DisplayHintEffect()
{
    HintFinder& finder = BlockBoardManager::It().HintFinder;
    const HintInfo& hint = finder.HintInfo();
    if (InGameFlowManager::It().IsLastbloop() || hint.TargetIndex < 0)
        return;
    const Ref<Block> block = LayerManager::It().BlockLayer->GetBlockAt(hint.TargetIndex);
    if (!block) {
        Log::Info("Hint block is NULL");
        finder.ClearHint();
    } else if (hint.IsSpecialBlock) {
        block->SetHintBlock(EDirection4::NOT_DEFINED);
    } else {
        _lastHintBlockIndex = hint.TargetIndex;
        block->SetHintBlock(EDirection4Util::GetDirectionAToB(hint.TargetIndex, hint.IndexToSwap));
    }
}

void HintEffector::StopEffect()
{
    _isStarted = false;
    _playingRoutine.Stop();
    ClearHintEffect();
}

void HintEffector::ClearHintEffect()
{
    if (const Ref<Block> block =
            LayerManager::It().BlockLayer->GetBlockAt(std::exchange(_lastHintBlockIndex, -1)))
        block->UnsetHintBlock();
}
