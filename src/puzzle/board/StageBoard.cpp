/*
 * Answers the questions of the rules from the live layers and managers, and brings in new blocks
 * for them. Blocks are handed out as small `BlockState` copies, so the rules never hold a block
 * itself. The layers must be entered in the `LayerManager` before a question about blocks or
 * pretzels comes in.
 */
#include "puzzle/board/StageBoard.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/BlockTriggerManager.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/ObstacleLayer.h"
#include "puzzle/objects/FacilityManager.h"
#include "puzzle/objects/WarpController.h"
#include "puzzle/objects/water/FloatingObjectManager.h"
#include "puzzle/session/BlockSwapManager.h"
#include "puzzle/sliding/BlockSlider.h"
#include "puzzle/sliding/BlockSlidingManager.h"

static BlockState StateOf(const Ref<Block>& inBlock)
{
    // An empty cell is no error: it gives a default `BlockState`.
    if (!inBlock)
        return {};
    return {inBlock->Type, inBlock->Index, inBlock->IsRemoving, inBlock->IsSliding(),
            inBlock->transform().LocalPosition().XY()};
}

BlockState StageBoard::GetBlockAt(int inIndex) const
{
    return StateOf(LayerManager::It().BlockLayer->GetBlockAt(inIndex));
}

BlockState StageBoard::GetBlockMovingTo(int inIndex) const
{
    return StateOf(BlockSlidingManager::It().GetBlockMovingTo(inIndex));
}

bool StageBoard::IsSwappingBlock(int inIndex) const
{
    return BlockSwapManager::It().IsSwappingBlock(inIndex);
}

bool StageBoard::HasPretzelAt(int inIndex) const
{
    return LayerManager::It().ObstacleLayer->HasPretzelAt(inIndex);
}

bool StageBoard::HasPadAt(int inIndex) const
{
    return !FloatingObjectManager::It().IsEmptyAt(inIndex);
}

bool StageBoard::HasComeRoundTo(int inIndex) const
{
    const Ref<Block> block = LayerManager::It().BlockLayer->GetBlockAt(inIndex);
    // A block without a slider counts as one that has not come round.
    return block && block->Slider() && block->Slider()->HasComeRoundTo(inIndex);
}

int StageBoard::GetWarpExit(int inIndex, int inSide) const
{
    const WarpController* warps = FacilityManager::It().WarpController();
    // A stage may have no warp controller; -1 then means that there is no exit.
    return warps ? WarpController::GetExitIndex(warps->GetDstWarpIndex(inIndex, inSide)) : -1;
}

int StageBoard::GetWarpEntrance(int inExit) const
{
    return FacilityManager::It().GetSrcWarpIndexByDstCradleIndex(inExit);
}

std::optional<int> StageBoard::TakeDueTriggerBlock(int inPlantIndex)
{
    BlockTriggerManager& bears = BlockTriggerManager::It();
    // Asked first, so that "nothing is due" comes back as no value and can't be mistaken for a
    // block type.
    if (!bears.HasNewTriggerBlock())
        return std::nullopt;
    return bears.GetNewTriggerBlockType(inPlantIndex);
}

bool StageBoard::SpawnBlock(int inPlantIndex, int inType, int inIndex)
{
    // The block is made at the spawner's index and only then sent to its cell, so it slides in
    // from the spawner. This `GetBlockAt` takes one from the pool, unlike that of the block layer.
    // Without a block nothing has changed, and the caller gets false.
    const auto block = InGameObjectPoolManager::It().GetBlockAt(inPlantIndex, inType);
    if (!block)
        return false;
    BlockSlidingManager::It().SlideBlockTo(*block, inIndex, 0);
    return true;
}
