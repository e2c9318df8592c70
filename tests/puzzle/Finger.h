#pragma once
#include "engine/FrameLoop.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/rules/LiveBoard.h"

/// A player's finger on the board.
namespace Finger {
/// From a cell so far, in board units. No way at all is a tap.
inline void Drag(int inIndex, Vec2 inWay)
{
    const auto onScreen = [](Vec2 inPoint) { return Camera::Main()->WorldToScreen(inPoint).XY(); };
    const Vec2 start = Coordinate::ToBlockPosition(inIndex);
    Input::Press(onScreen(start));
    FrameLoop::Step();
    if (inWay != Vec2{})
        Input::Move(onScreen(start + inWay));
    FrameLoop::Step();
    Input::Release();
    FrameLoop::Step();
}
inline void Swipe(int inIndex, int inNeighbour)
{
    Drag(inIndex, Coordinate::ToBlockPosition(inNeighbour) - Coordinate::ToBlockPosition(inIndex));
}
/// A rainbow needs a neighbour to be swapped with; other special blocks are tapped.
inline int PartnerOf(int inSpecial)
{
    const LiveBoard& board = LiveBoard::It();
    if (board.GetBlockAt(inSpecial).Type == EBlockType::SPECIAL_RAINBOW)
        for (const int side : {EDirection::TOP, EDirection::RIGHT, EDirection::BOTTOM, EDirection::LEFT})
            if (const int other = IndexUtil::GetIndexByDirection(inSpecial, side);
                other >= 0 && board.CanMoveBetween(inSpecial, other) &&
                EBlockTypeUtil::IsMatchableWithRainbow(board.GetBlockAt(other).Type))
                return other;
    return inSpecial;
}
/// What the game itself would suggest. False when there is no move.
inline bool MakeBestMove()
{
    HintFinder& hints = BlockBoardManager::It().HintFinder;
    if (!hints.FindHintBlocks(LiveBoard::It().GetCurrentBlockTypeStatus()))
        return false;
    const HintInfo hint = hints.HintInfo();
    // A cleaner is sent towards the middle of the board.
    if (hint.IsSpecialBlock &&
        LiveBoard::It().GetBlockAt(hint.TargetIndex).Type == EBlockType::SPECIAL_CLEANER)
        Drag(hint.TargetIndex, {hint.TargetIndex % COLUMN_COUNT < COLUMN_COUNT / 2 ? 99.f : -99.f, 0});
    else
        Swipe(hint.TargetIndex, hint.IsSpecialBlock ? PartnerOf(hint.TargetIndex) : hint.IndexToSwap);
    return true;
}
} // namespace Finger
