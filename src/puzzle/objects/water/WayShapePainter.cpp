/*
 * Chooses the picture and angle of a way's cell from the cells around it. Flowing ways are ordered
 * paths, so the cell before and the cell after decide between end, straight and curve. Standing
 * water is an unordered set, so there the four sides are looked up, and the diagonals mark inner
 * corners. Both add the shape to the base of the ground's kind.
 */
#include "puzzle/objects/water/WayShapePainter.h"
#include "base/Lists.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"

using namespace EBoardTileTypeUtil;
using namespace EDirection;

// Sea shapes keep the base 0, and SealSeaTile::DrawSea adds the start of the sea later. The answer
// -1 means no channel, so callers test for less than 0 and not for 0.
int WayShapePainter::GetBaseType(int inType)
{
    return IsWaterway(inType)                        ? int(WATER_WAY_START)
           : IsGully(inType) || IsWaterGully(inType) ? int(GULLY_START)
           : IsSealSea(inType)                       ? 0
                                                     : -1;
}

// Here inIndex is a place in the path, while DrawStaticWay takes a cell of the board.
WayShapeResult WayShapePainter::DrawFlowingWay(int inIndex, const std::vector<int>& inWay,
                                               int inBoardTileType, bool isCircular)
{
    const int base = GetBaseType(inBoardTileType), count = int(inWay.size());
    if (base < 0)
        return {};
    const int before = inWay[(inIndex + count - 1) % count], self = inWay[inIndex],
              after = inWay[(inIndex + 1) % count];
    // In a ring of two, the cells before and after are the same one, which gives no bend or line
    // to draw, so a ring below three cells is drawn as an open way.
    const bool hasEnds = !isCircular || count < 3;
    if (hasEnds && inIndex == 0)
        return DrawDynamicWayStartEndTile(base, self, after, true);
    if (hasEnds && inIndex == count - 1)
        return DrawDynamicWayStartEndTile(base, before, self, false);
    return DrawDynamicWayMiddleTile(base, before, self, after);
}

// The pair is given in the direction of flow for both ends. A way that runs to the right starts at
// angle 0 and ends at 180, so the two caps face each other. Cells that don't adjoin in a main
// direction keep the cap with its default angle.
WayShapeResult WayShapePainter::DrawDynamicWayStartEndTile(int inBaseType, int lhsIndex, int rhsIndex,
                                                           bool isStart)
{
    constexpr struct {
        int direction;
        float start, end;
    } ENDS[] = {{RIGHT, 0, 180}, {TOP, 90, -90}, {BOTTOM, -90, 90}, {LEFT, -180, 0}};

    for (const auto& each : ENDS)
        if (each.direction == EDirectionUtil::GetDirectionAToB(lhsIndex, rhsIndex))
            return {inBaseType + WAY_DELTA_CLOSE, isStart ? each.start : each.end};
    return {inBaseType + WAY_DELTA_CLOSE};
}

WayShapeResult WayShapePainter::DrawDynamicWayMiddleTile(int inBaseType, int inLhs, int inSelf, int inRhs)
{
    // By the way across the bend, and by how the water comes into it.
    constexpr struct {
        int across;
        float level, upright;
    } BENDS[] = {{TOP_RIGHT, -90, 90}, {BOTTOM_RIGHT, 0, 180}, {BOTTOM_LEFT, 90, -90}, {TOP_LEFT, 180, 0}};

    // If the water comes from the left and leaves at the top, the way across is TOP_RIGHT and the
    // entry is level, which gives -90. If it comes from below and leaves to the right, the way
    // across is the same but the entry is upright, which gives 90.
    const int across = EDirectionUtil::GetDirectionAToB(inLhs, inRhs);
    const int in = EDirectionUtil::GetDirectionAToB(inLhs, inSelf);
    const bool isUpright = in == TOP || in == BOTTOM;
    // In a straight run the outer cells lie two apart, and NONE is taken as the sign of that.
    if (across == NONE)
        return {inBaseType + WAY_DELTA_STRAIGHT, isUpright ? 90.f : 0};
    for (const auto& each : BENDS)
        if (each.across == across)
            return {inBaseType + WAY_DELTA_CURVE, isUpright ? each.upright : each.level};
    return {inBaseType + WAY_DELTA_CURVE};
}

StaticWayShapeResult WayShapePainter::DrawStaticWay(int inIndex, const std::vector<int>& inWay, int inType)
{
    // By the open sides: 8 top, 4 right, 2 bottom, 1 left.
    constexpr WayShapeResult SHAPES[16] = {
        {WAY_DELTA_MIDDLE_4_SIDE, 0},
        {WAY_DELTA_CLOSE, 180},
        {WAY_DELTA_CLOSE, -90},
        {WAY_DELTA_CURVE, 0},
        {WAY_DELTA_CLOSE, 0},
        {WAY_DELTA_STRAIGHT, 0},
        {WAY_DELTA_CURVE, 90},
        {WAY_DELTA_STRAIGHT_1_SIDE, 180},
        {WAY_DELTA_CLOSE, 90},
        {WAY_DELTA_CURVE, -90},
        {WAY_DELTA_STRAIGHT, 90},
        {WAY_DELTA_STRAIGHT_1_SIDE, 90},
        {WAY_DELTA_CURVE, 180},
        {WAY_DELTA_STRAIGHT_1_SIDE, 0},
        {WAY_DELTA_STRAIGHT_1_SIDE, -90},
        {WAY_DELTA_MIDDLE, 0},
    };
    const int base = GetBaseType(inType);
    if (base < 0)
        return {};
    const auto has = [&](int inDirection) {
        const int neighbour = IndexUtil::GetIndexByDirection(inIndex, inDirection);
        // A side beyond the board gives a negative index and counts as closed.
        return neighbour >= 0 && Lists::Has(inWay, neighbour);
    };
    const bool top = has(TOP), right = has(RIGHT), bottom = has(BOTTOM), left = has(LEFT);
    // With top and right open the sum is 8 + 4 = 12, a curve turned by 180.
    const WayShapeResult shape = SHAPES[top * 8 + right * 4 + bottom * 2 + left];
    // An inner corner needs both of its sides open and the diagonal cell missing. With top and
    // right open, the upper right corner is set unless the cell at TOP_RIGHT belongs to the water.
    return {base + shape.type,
            shape.rotation,
            top && left && !has(TOP_LEFT),
            top && right && !has(TOP_RIGHT),
            bottom && left && !has(BOTTOM_LEFT),
            bottom && right && !has(BOTTOM_RIGHT)};
}
