#include "puzzle/objects/WarpController.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/StageData.h"
#include "puzzle/rules/BlockPlantManager.h"
#include "puzzle/rules/BlockSlidingChecker.h"
#include "puzzle/sliding/BlockSlidingManager.h"

void WarpController::Init()
{
    _warps = StageDataManager::It().StageData.FacilityData->WarpDatas();
}

int WarpController::GetSide(int inFrom, int inTo)
{
    return BlockSlidingChecker::GetSide(inFrom, inTo);
}

int WarpController::GetExitIndex(WarpLinkInfo inDst)
{
    if (BlockPlantManager::IsExternalPlantIndex(inDst.index))
        return inDst.index % IndexUtil::PLANT_INDEX_DELTA;
    return IsCell(inDst.index)
               ? IndexUtil::GetIndexByDirection(
                     inDst.index, EDirection4Util::ConvertEDirection4ToEDirection(inDst.direction))
               : -1;
}

// ---- From the source

WarpLinkInfo WarpController::GetDstWarpIndex(int inBlockIndex, int inDirection) const
{
    for (const WarpData& warp : _warps)
        if (warp.IsSource(inBlockIndex, inDirection))
            return {warp.DstIndex, warp.DstDirection};
    return GetNullLinkInfo();
}

bool WarpController::HasSrcWarpAt(int inBlockIndex, int inDirection) const
{
    return !IsNullLinkInfo(GetDstWarpIndex(inBlockIndex, inDirection));
}

bool WarpController::HasBlockOnDstWarpExit(int inSrcWarpIndex, int inDirection) const
{
    const int exit = GetExitIndex(GetDstWarpIndex(inSrcWarpIndex, inDirection));
    return LayerManager::It().BlockLayer->GetBlockTypeAtOrMovingTo(exit) >= 0;
}

// ---- From a destination

WarpLinkInfo WarpController::GetSrcWarpIndex(int inDstWarpIndex, int inBlockIndex) const
{
    const int direction = EDirection4Util::GetOppositeDirection(GetSide(inBlockIndex, inDstWarpIndex));
    for (const WarpData& warp : _warps)
        if (warp.IsDestination(inDstWarpIndex, direction))
            return {warp.SrcIndex, warp.SrcDirection};
    return GetNullLinkInfo();
}

bool WarpController::HasDstWarpAt(int inDstWarpIndex, int inBlockIndex) const
{
    return !IsNullLinkInfo(GetSrcWarpIndex(inDstWarpIndex, inBlockIndex));
}

Ref<Block> WarpController::GetBlockOnSrcWarpEntrance(int inDstWarpIndex, int inOriginIndex) const
{
    return LayerManager::It().BlockLayer->GetBlockAtOrMovingTo(
        GetSrcWarpIndex(inDstWarpIndex, inOriginIndex).index);
}

Ref<Block> WarpController::CreateNewBlockAtWarp(WarpLinkInfo inDst, int inBlockType,
                                                float inBlockVelocity) const
{
    const int exit = GetExitIndex(inDst);
    if (exit < 0)
        return nullptr;
    const Ref<Block> block = InGameObjectPoolManager::It().GetBlockAt(inDst.index, inBlockType);
    BlockSlidingManager::It().SlideBlockTo(*block, exit, inBlockVelocity);
    return block;
}
