#pragma once
#include "base/Common.h"

/// The picture of a channel's cell: a base and one of the WAY_DELTA shapes, or -1; and how far it is turned,
/// counter-clockwise. Unturned, a dead end opens to the right, a bend to the left and down, a straight piece
/// runs across, and a piece with one bank has it below.
struct WayShapeResult {
    int type = -1;
    float rotation = 0;
};

/// With the corners at which the bank reaches into the cell.
struct StaticWayShapeResult {
    int type = -1;
    float rotation = 0;
    bool leftTop = false, rightTop = false, leftBottom = false, rightBottom = false;
};

/// Chooses the shapes of channels.
namespace WayShapePainter {

/// 21 for waterways, 31 for gullies, 0 for the sea, else -1.
int GetBaseType(int inType);

/// By the order of a waterway's cells, for the one at that place in the list.
WayShapeResult DrawFlowingWay(int inIndex, const std::vector<int>& inWay, int inBoardTileType,
                              bool isCircular);
WayShapeResult DrawDynamicWayStartEndTile(int inBaseType, int lhsIndex, int rhsIndex, bool isStart);
WayShapeResult DrawDynamicWayMiddleTile(int inBaseType, int inLhs, int inSelf, int inRhs);

/// Of a cell of a gully or of the sea, by which of its neighbours belong to it.
StaticWayShapeResult DrawStaticWay(int inIndex, const std::vector<int>& inWay, int inType);

} // namespace WayShapePainter
