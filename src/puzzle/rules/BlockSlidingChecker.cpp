#include "puzzle/rules/BlockSlidingChecker.h"
#include "puzzle/board/BoardTileManager.h"
#include "puzzle/board/EBlockType.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/rules/BlockPlantManager.h"
#include "puzzle/rules/GravityManager.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/rules/UnslidableBlockManager.h"

namespace {
using enum ESlidingCheckerResult;

ESlidingCheckerResult CheckSlidable(int inFrom, int inTo)
{
    const LiveBoard& board = LiveBoard::It();
    if (const BlockState block = board.GetBlockAt(inTo))
        return block.IsRemoving ? WATING_BY_REMOVING_BLOCK : NOT_SLIDABLE;
    if (board.GetBlockMovingTo(inTo))
        return NOT_SLIDABLE;
    return BlockSlidingChecker::CanSlide(inFrom, inTo) ? SLIDABLE : NOT_SLIDABLE;
}

/// A warp leads from one position in the direction of the next, and its exit is free.
bool HasFreeWarp(int inFrom, int inTo)
{
    const int side = BlockPlantManager::IsExternalPlantIndex(inTo)
                         ? inTo / IndexUtil::PLANT_INDEX_DELTA - 1
                         : EDirection4Util::GetDirectionAToB(inFrom, inTo);
    const int exit = LiveBoard::It().GetWarpExit(inFrom, side);
    return exit >= 0 && !LiveBoard::It().GetBlockAtOrMovingTo(exit);
}
} // namespace

SlidingCheckerResult BlockSlidingChecker::Check(int inIndex)
{
    const LiveBoard& board = LiveBoard::It();
    const GravityManager& gravity = GravityManager::It();
    const int ahead = gravity.GetGravityAt(inIndex);

    const int exit = board.GetWarpExit(inIndex, EDirection4Util::ConvertEDirectionToEDirection4(ahead));
    if (exit >= 0 && !board.HasPretzelAt(exit)) {
        const BlockState block = board.GetBlockAtOrMovingTo(exit);
        if (!block)
            return {SLIDABLE, IndexUtil::GetIndexByDirectionIncludingPlant(inIndex, ahead), ahead};
        if (block.IsRemoving)
            return {WATING};
    }

    SlidingCheckerResult result;
    for (int direction : {ERelativeDirection::STRAIGHT, ERelativeDirection::DIAGONAL_FIRST,
                          ERelativeDirection::DIAGONAL_SECOND}) {
        const int next = gravity.GetNextIndex(inIndex, direction);
        const auto status = CheckSlidable(inIndex, next);
        const bool isStraight = direction == ERelativeDirection::STRAIGHT;
        if (status == SLIDABLE && (isStraight || !HasComingBlockTo(next)))
            return {status, next, GravityManager::GetMovingDirection(ahead, direction)};
        if (status != WATING_BY_REMOVING_BLOCK)
            continue;
        result.status = status;
        // The straight way is worth the wait.
        if (isStraight)
            break;
    }
    return result;
}

bool BlockSlidingChecker::CanSlide(int inFrom, int inTo)
{
    // A spawner on a cell feeds its neighbours by itself.
    if (inTo < 0 || (!BlockPlantManager::IsExternalPlantIndex(inFrom) &&
                     !BoardTileManager::It().IsBlockPlaceablePosition(inFrom)))
        return false;
    const UnslidableBlockManager& walls = UnslidableBlockManager::It();
    return HasFreeWarp(inFrom, inTo) ||
           (LiveBoard::It().CanMoveBetween(inFrom, inTo) && !walls.HasBlockAt(inFrom) &&
            !walls.HasBlockAt(inTo) && GravityManager::It().CanSlideTo(inFrom, inTo));
}

bool BlockSlidingChecker::HasComingBlockTo(int inIndex)
{
    const LiveBoard& board = LiveBoard::It();
    const auto getGravity = [](int index) { return GravityManager::It().GetGravityAt(index); };
    int to = inIndex;
    int from = IndexUtil::GetPlantIndexByDirection(to, getGravity(to));
    // Streams and warps may run in a circle.
    for (int steps = 0; steps < CELL_COUNT; ++steps) {
        if (!IsCell(from))
            return true;
        if (!BoardTileManager::It().IsBlockPlaceablePosition(from))
            return false;
        if (const BlockState block = board.GetBlockAtOrMovingTo(from))
            return EBlockTypeUtil::IsSlidableBlock(block.Type) && CanSlide(from, to);
        if (const int entrance = board.GetWarpEntrance(from); entrance >= 0) {
            to = IndexUtil::GetIndexByDirectionIncludingPlant(entrance, getGravity(entrance));
            from = entrance;
        } else {
            to = from;
            from = IndexUtil::GetPlantIndexByDirection(to, getGravity(to));
        }
    }
    return false;
}
