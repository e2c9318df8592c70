/*
 * Decides whether and where a block moves next. `Check` tries a warp first, then the way straight
 * on, then the two diagonals. `CheckSlidable` looks at who holds the target, and `CanSlide` at
 * whether the way itself is open. Before a diagonal step `HasComingBlockTo` follows the stream
 * upwards, so that the block doesn't take a cell that is about to be fed from above. Nothing is
 * stored here; each call reads the managers afresh.
 */
#include "puzzle/rules/BlockSlidingChecker.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/rules/BlockPlantManager.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/GravityManager.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/rules/UnslidableBlockManager.h"

namespace {
using enum ESlidingCheckerResult;

ESlidingCheckerResult CheckSlidable(int inFrom, int inTo)
{
    const LiveBoard& board = LiveBoard::It();
    // A block on its way out makes the cell worth waiting for. Any other block, or one already
    // heading there, rules the cell out.
    if (const BlockState block = board.GetBlockAt(inTo))
        return block.IsRemoving ? WATING_BY_REMOVING_BLOCK : NOT_SLIDABLE;
    if (board.GetBlockMovingTo(inTo))
        return NOT_SLIDABLE;
    return BlockSlidingChecker::CanSlide(inFrom, inTo) ? SLIDABLE : NOT_SLIDABLE;
}

/// The exit of a warp at that side, taken or not; -1 when there is none, or the way through it is barred.
int GetOpenWarpExit(int inIndex, int inSide)
{
    const LiveBoard& board = LiveBoard::It();
    const int exit = board.GetWarpExit(inIndex, inSide);
    const bool isOpen = exit >= 0 && !board.HasComeRoundTo(inIndex) && !board.HasPretzelAt(inIndex) &&
                        !board.HasPretzelAt(exit) && BoardTileManager::It().IsBlockPlaceablePosition(exit);
    return isOpen ? exit : -1;
}
} // namespace

bool BlockSlidingChecker::CanEnterWarp(int inIndex, int inSide)
{
    const int exit = GetOpenWarpExit(inIndex, inSide);
    // The exit must also be free of blocks that are still heading for it.
    return exit >= 0 && !LiveBoard::It().GetBlockAtOrMovingTo(exit);
}

SlidingCheckerResult BlockSlidingChecker::Check(int inIndex)
{
    const LiveBoard& board = LiveBoard::It();
    const GravityManager& gravity = GravityManager::It();
    const int ahead = gravity.GetGravityAt(inIndex);

    const int exit = GetOpenWarpExit(inIndex, EDirection4Util::ConvertEDirectionToEDirection4(ahead));
    if (exit >= 0) {
        const BlockState block = board.GetBlockAtOrMovingTo(exit);
        // The target is the position just ahead of the entrance, perhaps outside the board, and
        // not the exit itself.
        if (!block)
            return {SLIDABLE, IndexUtil::GetIndexByDirectionIncludingPlant(inIndex, ahead), ahead};
        // A block that stays in the exit doesn't end the search; the ordinary ways are tried next.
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
        // Kept while the search goes on: if the first diagonal must wait but the second is open,
        // the second wins. Only when no way is open does the wait become the result.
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
    const bool isStraight = IndexUtil::IsCrossAdjacentIndex(inFrom, inTo);
    // An open warp is enough by itself; the conditions after it concern the step between
    // neighbours. A block for which `HasComeRoundTo` holds may only go straight there.
    return CanEnterWarp(inFrom, GetSide(inFrom, inTo)) ||
           ((isStraight || !LiveBoard::It().HasComeRoundTo(inFrom)) &&
            LiveBoard::It().CanMoveBetween(inFrom, inTo) && IsDryWay(inFrom, inTo) &&
            !walls.HasBlockAt(inFrom) && !walls.HasBlockAt(inTo) &&
            GravityManager::It().CanSlideTo(inFrom, inTo));
}

bool BlockSlidingChecker::HasComingBlockTo(int inIndex)
{
    const LiveBoard& board = LiveBoard::It();
    const auto getGravity = [](int index) { return GravityManager::It().GetGravityAt(index); };
    // `from` is the position that feeds `to`. Both move upstream together until the board ends,
    // the ground ends or a block turns up.
    int to = inIndex;
    int from = IndexUtil::GetPlantIndexByDirection(to, getGravity(to));
    // Streams and warps may run in a circle.
    for (int steps = 0; steps < CELL_COUNT; ++steps) {
        if (!IsCell(from))
            return true;
        if (!BoardTileManager::It().IsBlockPlaceablePosition(from))
            return false;
        // The first block met decides: it comes only if its kind slides and its own next step is
        // open.
        if (const BlockState block = board.GetBlockAtOrMovingTo(from))
            return EBlockTypeUtil::IsSlidableBlock(block.Type) && CanSlide(from, to);
        // Above a warp's exit the stream continues at the entrance. `to` becomes the position
        // ahead of the entrance, so that `CanSlide` checks the side where the warp is.
        if (const int entrance = board.GetWarpEntrance(from); entrance >= 0) {
            to = IndexUtil::GetIndexByDirectionIncludingPlant(entrance, getGravity(entrance));
            from = entrance;
        } else {
            to = from;
            from = IndexUtil::GetPlantIndexByDirection(to, getGravity(to));
        }
    }
    // A closed circle without a block ends here after as many steps as there are cells.
    return false;
}

bool BlockSlidingChecker::IsDryWay(int inFrom, int inTo)
{
    using namespace EBoardTileTypeUtil;
    const auto isOpen = [](const KindSet& inIsWater, int inIndex) {
        return inIsWater(BoardTileManager::It().GetTypeAt(inIndex)) && !LiveBoard::It().HasPadAt(inIndex);
    };
    // A gully bars both ends, a waterway only the target, so a block may leave a waterway but not
    // enter one. A pad covers either.
    return !isOpen(IsWaterGully, inFrom) && !isOpen(IsWaterGully, inTo) && !isOpen(IsWaterway, inTo);
}

int BlockSlidingChecker::GetSide(int inFrom, int inTo)
{
    // Outside the board the sides count from 1, here from 0: a position on the right has 2 and
    // gives 1.
    return BlockPlantManager::IsExternalPlantIndex(inTo) ? inTo / IndexUtil::PLANT_INDEX_DELTA - 1
                                                         : EDirection4Util::GetDirectionAToB(inFrom, inTo);
}
