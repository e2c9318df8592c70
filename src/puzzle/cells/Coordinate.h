#pragma once
#include "engine/Geometry.h"

/// Between cells and places on the board. The pixels are those of a board of 11 by 9 cells, whose lower left
/// corner lies at (205, 23).
namespace Coordinate {
/// The centre of a cell; (-1, -1) when there is no such cell.
Vec2 ToBlockPosition(int inIndex);
/// The same; a spawner outside the board lies one cell beyond its edge.
Vec2 ToBlockPositionIncludingPlant(int inIndex);
/// Halfway between two cells or spawners.
Vec2 GetPositionBetween(int inLhsIndex, int inRhsIndex);
int GetBlockYPosOnFloatingObject(int inIndex, int inType);
/// The cell under a place, or -1. The upper border of a cell belongs to it.
int ToIndex(Vec2 pos);
/// Whether the place lies on the board.
bool VaildationCoordinate(Vec2 pos);
/// The neighbour that a finger is heading for; it may lie outside the board.
int AssumeMovingDirection(Vec2 inPrevPos, Vec2 inCurrPos, int inPrevIndex);
int GetCenterIndex();

/// Column and row to an index. Half a row counts as half its columns.
int ToIdxNumber(int x, int y);
int ToIdxNumber(float x, float y);
struct RowAndColumn {
    int row, column;
};
RowAndColumn To2DIndex(int inIndex);

// The isometric world.

Vec2 IsoCoordToIsoTileIndex(float isoX, float isoZ);
/// The centre of an object of so many tiles whose first tile is given.
Vec3 IsoTileIndexToIsoCoord(float xIndex, float zIndex, int sizeX, int sizeZ);
Vec3 GetTilePosition(Vec2 inTile);
float GetTileZPosition(float x, float y);
Vec2 ConvertToTopBasedIndex(Vec2 inIndex);
} // namespace Coordinate
