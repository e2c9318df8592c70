#include "puzzle/removal/BlockRemovalHelper.h"
#include "base/Lists.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/rules/BlockPlantManager.h"
#include "puzzle/rules/BlockSlidingChecker.h"
#include "puzzle/rules/GravityManager.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/sliding/BlockSlidingManager.h"

void BlockRemovalHelper::Add(const BlockRemovalInfo& inInfo)
{
    for (int index : inInfo.Indice)
        if (CheckHasSlidableBlock(index, inInfo))
            _slidingRequiredIndice.push_back(index);
}

bool BlockRemovalHelper::CheckHasSlidableBlock(int inIndex, const BlockRemovalInfo& inInfo) const
{
    const BlockState block = LiveBoard::It().GetBlockAtOrMovingTo(inIndex);
    const bool isStaying =
        !EBlockTypeUtil::IsRemovalbleByOneAttack(block.Type) && !EBlockTypeUtil::IsSlidableBlock(block.Type);
    if (!block || block.IsRemoving || isStaying || LiveBoard::It().HasPretzelAt(inIndex))
        return false;
    if (BlockPlantManager::It().IsCradleIndex(inIndex) || LiveBoard::It().GetWarpEntrance(inIndex) >= 0)
        return true;
    // Where the block above goes as well, its cell asks for both.
    const int feeder = GravityManager::It().GetSlidableIndexDirectly(inIndex);
    const bool isGoingToo = feeder == inInfo.SrcIndex || Lists::Has(inInfo.Indice, feeder);
    if (isGoingToo && BlockSlidingChecker::CanSlide(feeder, inIndex))
        return false;
    return !GravityManager::It().GetIndiceSlidableTo(inIndex).empty();
}

void BlockRemovalHelper::RemoveIndexInSlidingRequiredIndice(int inIndex)
{
    const auto found = std::ranges::find(_slidingRequiredIndice, inIndex);
    if (found != _slidingRequiredIndice.end())
        _slidingRequiredIndice.erase(found);
}

void BlockRemovalHelper::OnBlockRemoved(int inIndex)
{
    if (!Lists::Has(_slidingRequiredIndice, inIndex))
        return;
    RemoveIndexInSlidingRequiredIndice(inIndex);
    // While all stand still the cell has to wait: the release looks at the whole board.
    if (BlockSlidingManager::It().IsAllStopped())
        return;
    BlockSlidingManager::It().SlideBlockTo(inIndex, 0);
    if (_slidingRequiredIndice.empty() && MissionManager::It().UsedTurn == 1)
        BlockBoardManager::It().FillEmptyPosition();
}
