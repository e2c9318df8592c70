#pragma once

enum class ESlidingCheckerResult {
    NOT_SLIDABLE = 0,
    SLIDABLE = 1,
    /// The way is blocked only for now.
    WATING = 2,
    WATING_BY_REMOVING_BLOCK = 3,
};

struct SlidingCheckerResult {
    ESlidingCheckerResult status = ESlidingCheckerResult::NOT_SLIDABLE;
    /// A cell, or the position outside the board where a warp is entered; -1 unless the block can slide.
    int dstIndex = -1;
    int movingDirection = -1;
};

/// Whether blocks of the board in play can move from cell to cell, and where they go next.
namespace BlockSlidingChecker {
/// Where the block on a cell goes next: straight on or into a warp, else diagonally where no other block will
/// come.
SlidingCheckerResult Check(int inIndex);
/// Whether everything lets a block slide from one position into the next: gravity, ground, walls, warps and
/// spawners. Who stands there doesn't matter.
bool CanSlide(int inFrom, int inTo);
/// A warp stands at that side (`EDirection4`) of the cell, no pretzel lies on either end, and its exit can
/// take a block now.
bool CanEnterWarp(int inIndex, int inSide);
/// A block is on its way down to the cell, or will come in from beyond the edge.
bool HasComingBlockTo(int inIndex);
/// No open water on the way: it takes no block.
bool IsDryWay(int inFrom, int inTo);
/// The side of a cell (`EDirection4`) through which a block leaves for a neighbour, or for a position
/// outside the board.
int GetSide(int inFrom, int inTo);
} // namespace BlockSlidingChecker
