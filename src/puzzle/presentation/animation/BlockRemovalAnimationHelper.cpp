/*
 * Tells how blocks react to a blast: in which direction a removed one flies, and which cells
 * around the hole lean or shrink. The second answer comes from rings of offsets, fixed lists built
 * once at start-up. RingOf picks the ring for a type of removal, and GetTensionRange lays it
 * around the centre and cuts it off at the board's edges.
 */
#include "puzzle/presentation/animation/BlockRemovalAnimationHelper.h"
#include "puzzle/board/EBlockAnimationType.h"
#include "puzzle/cells/BoardSize.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/cells/KindSet.h"

namespace {
using namespace EBlockAnimationType;

/// Rows count downwards, columns to the right, both from the centre of the blast.
struct Lean {
    int row, column, animationType;
};
using Ring = std::vector<Lean>;

const Ring ONE_TILE = {{-1, 0, TENSION_TYPE_1_TOP},
                       {0, 1, TENSION_TYPE_1_RIGHT},
                       {1, 0, TENSION_TYPE_1_BOTTOM},
                       {0, -1, TENSION_TYPE_1_LEFT}};
// Surrounds a plus of five cells: the centre and its four direct neighbours are left out, and the
// 16 cells around them react.
const Ring CROSS = {
    {-1, -1, TENSION_TYPE_1_TOP_LEFT},
    {-1, 1, TENSION_TYPE_1_TOP_RIGHT},
    {1, 1, TENSION_TYPE_1_BOTTOM_RIGHT},
    {1, -1, TENSION_TYPE_1_BOTTOM_LEFT},
    {-2, 0, TENSION_TYPE_2_TOP},
    {0, 2, TENSION_TYPE_2_RIGHT},
    {2, 0, TENSION_TYPE_2_BOTTOM},
    {0, -2, TENSION_TYPE_2_LEFT},
    {-2, -1, TENSION_TYPE_3},
    {-2, 1, TENSION_TYPE_3},
    {-1, 2, TENSION_TYPE_3},
    {1, 2, TENSION_TYPE_3},
    {2, 1, TENSION_TYPE_3},
    {2, -1, TENSION_TYPE_3},
    {1, -2, TENSION_TYPE_3},
    {-1, -2, TENSION_TYPE_3},
};

/// A square without its corners: the middle of each side leans back, and so do the cells inside the corners;
/// the others shrink.
Ring MakeRing(int inDistance, std::array<int, 4> inMiddles)
{
    // With a distance of 3 the sides run from -2 to 2 and the inner corners lie at 2, 2. That
    // makes 4 + 4 * 5 = 24 cells, none of them twice.
    const int end = inDistance - 1;
    Ring ring = {{-end, -end, TENSION_TYPE_1_TOP_LEFT},
                 {-end, end, TENSION_TYPE_1_TOP_RIGHT},
                 {end, end, TENSION_TYPE_1_BOTTOM_RIGHT},
                 {end, -end, TENSION_TYPE_1_BOTTOM_LEFT}};
    for (int i = -end; i <= end; ++i) {
        // At distance 3 the cells at -2 and 2 get type 3, those at -1 and 1 type 4, and the one at
        // 0 the side's own lean.
        const int between = std::abs(i) == end ? TENSION_TYPE_3 : TENSION_TYPE_4;
        // In the order of inMiddles: top, right, bottom, left.
        const int sides[][2] = {{-inDistance, i}, {i, inDistance}, {inDistance, i}, {i, -inDistance}};
        for (int side = 0; side < 4; ++side)
            ring.push_back({sides[side][0], sides[side][1], i == 0 ? inMiddles[side] : between});
    }
    return ring;
}
const Ring CIRCLE =
    MakeRing(3, {TENSION_TYPE_1_TOP, TENSION_TYPE_1_RIGHT, TENSION_TYPE_1_BOTTOM, TENSION_TYPE_1_LEFT});
const Ring SUPER_CIRCLE =
    MakeRing(5, {TENSION_TYPE_2_TOP, TENSION_TYPE_2_RIGHT, TENSION_TYPE_2_BOTTOM, TENSION_TYPE_2_LEFT});

// Null for a removal that moves no neighbours. The address also tells the caller which ring it is.
const Ring* RingOf(int inRemovalType)
{
    switch (inRemovalType) {
    case EBlockRemovalType::SPECIAL_CIRCLE:
    case EBlockRemovalType::SPECIAL_CLEANER_BOMB:
        return &CIRCLE;
    case EBlockRemovalType::SPECIAL_CROSS:
        return &CROSS;
    case EBlockRemovalType::SPECIAL_SUPER_CIRCLE:
        return &SUPER_CIRCLE;
    case EBlockRemovalType::SPECIAL_CLEANER_TOUCH:
    case EBlockRemovalType::REMOVE_BY_CLEANER:
        return &ONE_TILE;
    default:
        return nullptr;
    }
}
} // namespace

int BlockRemovalAnimationHelper::GetAnimationType(int inRemovalType, int inSrcIndex, int inTargetIndex)
{
    constexpr KindSet ROUND = {EBlockRemovalType::SPECIAL_CIRCLE, EBlockRemovalType::SPECIAL_SUPER_CIRCLE,
                               EBlockRemovalType::SPECIAL_CROSS};
    // Rows of the table go from up to down and columns from left to right; the middle is the
    // source's own cell.
    constexpr int AWAY[3][3] = {
        {EXPLOSION_TYPE_1_TOP_LEFT, EXPLOSION_TYPE_1_TOP, EXPLOSION_TYPE_1_TOP_RIGHT},
        {EXPLOSION_TYPE_1_LEFT, IDLE, EXPLOSION_TYPE_1_RIGHT},
        {EXPLOSION_TYPE_1_BOTTOM_LEFT, EXPLOSION_TYPE_1_BOTTOM, EXPLOSION_TYPE_1_BOTTOM_RIGHT},
    };
    if (!ROUND(inRemovalType))
        return IDLE;
    const auto [srcRow, srcColumn] = Coordinate::To2DIndex(inSrcIndex);
    const auto [row, column] = Coordinate::To2DIndex(inTargetIndex);
    const int down = row - srcRow, right = column - srcColumn;
    const auto signOf = [](int inWay, int inOther) {
        // The shorter way counts as 0, so a diagonal needs equal distances. One row down and three
        // columns right gives right; two up and two left gives top left.
        return std::abs(inWay) < std::abs(inOther) ? 0 : (inWay > 0) - (inWay < 0);
    };
    return AWAY[signOf(down, right) + 1][signOf(right, down) + 1];
}

std::vector<BlockRemovalAnimationHelper::BlockTensionInfo>
BlockRemovalAnimationHelper::GetTensionRange(const BlockRemovalInfo& inInfo)
{
    std::vector<BlockTensionInfo> range;
    const Ring* ring = RingOf(inInfo.Type);
    const bool isOneTile = ring == &ONE_TILE;
    // The small ring is laid around the first removed cell, so an empty list has no centre, and
    // front() on it would be undefined.
    if (!ring || (isOneTile && inInfo.Indice.empty()))
        return range;
    const int centre = isOneTile ? inInfo.Indice.front() : inInfo.SrcIndex;
    const auto [srcRow, srcColumn] = Coordinate::To2DIndex(centre);
    for (const Lean& lean : *ring) {
        const int row = srcRow + lean.row, column = srcColumn + lean.column;
        // Dropped before an index is made, as a cell off the board has none. On a board of at
        // least 4 by 4, a circle centred on the top left cell keeps 7 of its 24 cells.
        if (row < 0 || row >= BoardSize::ROW_COUNT || column < 0 || column >= BoardSize::COL_COUNT)
            continue;
        // Takes the column first, whereas To2DIndex gives the row first.
        const int index = Coordinate::ToIdxNumber(column, row);
        range.push_back({index, IndexUtil::GetCrossDistance(centre, index), lean.animationType});
    }
    return range;
}
