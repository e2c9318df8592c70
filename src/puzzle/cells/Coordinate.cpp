/*
 * Turns cell indices into pixel places and back, and converts tiles of the isometric world. Cells
 * count from 0 at the upper left, row by row, while y grows upwards, so a higher row means a
 * smaller y. Rows and columns follow the current BoardSize, so an index must be read with the size
 * it was made with.
 */
#include "puzzle/cells/Coordinate.h"
#include "foundation/iso/IsoConfig.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/cells/BoardSize.h"
#include "puzzle/cells/EBoardObjectType.h"
#include "puzzle/cells/IndexUtil.h"

using namespace GameConfig;

Vec2 Coordinate::ToBlockPosition(int inIndex)
{
    if (inIndex < 0 || inIndex >= BoardSize::BLOCK_TOTAL)
        return {-1, -1};
    const auto [row, column] = To2DIndex(inIndex);
    return {float(START_POS_X + BLOCK_WIDTH * column), float(START_POS_Y - BLOCK_HEIGHT * row)};
}

Vec2 Coordinate::ToBlockPositionIncludingPlant(int inIndex)
{
    // The quotient is the side on which a spawner lies, 1 to 4 clockwise from the top, and the
    // remainder is the edge cell beside it. On 11 columns, 2 * PLANT_INDEX_DELTA + 21 lies one
    // width right of cell 21.
    const Vec2 position = ToBlockPosition(inIndex % IndexUtil::PLANT_INDEX_DELTA);
    switch (inIndex / IndexUtil::PLANT_INDEX_DELTA) {
    case 1:
        return position + Vec2{0, BLOCK_HEIGHT};
    case 2:
        return position + Vec2{BLOCK_WIDTH, 0};
    case 3:
        return position - Vec2{0, BLOCK_HEIGHT};
    case 4:
        return position - Vec2{BLOCK_WIDTH, 0};
    default:
        return position;
    }
}

Vec2 Coordinate::GetPositionBetween(int inLhsIndex, int inRhsIndex)
{
    return (ToBlockPositionIncludingPlant(inLhsIndex) + ToBlockPositionIncludingPlant(inRhsIndex)) / 2;
}

int Coordinate::GetBlockYPosOnFloatingObject(int inIndex, int inType)
{
    if (inIndex < 0 || inIndex >= BoardSize::BLOCK_TOTAL)
        return 0;
    return int(ToBlockPosition(inIndex).y) + EFloatingObjectTypeUtil::GetDeltaYPos(inType);
}

int Coordinate::ToIndex(Vec2 pos)
{
    const float right = pos.x - LEFT_EDGE_POS_X, down = START_POS_Y - pos.y + BLOCK_HALF_HEIGHT;
    const int column = int(right / BLOCK_WIDTH), row = int(down / BLOCK_HEIGHT);
    // The distances are tested as well as the cells, because int() turns -0.5 into 0 and a place
    // just outside would pass as the first column or row. A column past the end would run on into
    // the next row.
    const bool isOnBoard =
        right >= 0 && down >= 0 && column < BoardSize::COL_COUNT && row < BoardSize::ROW_COUNT;
    return isOnBoard ? ToIdxNumber(column, row) : -1;
}

bool Coordinate::VaildationCoordinate(Vec2 pos)
{
    const float left = BLOCK_RANGE_X, bottom = BLOCK_RANGE_Y - DISTANCE_Y;
    return pos.x > left && pos.x <= left + BLOCK_WIDTH * DEFAULT_COL_BLOCK_COUNT && pos.y > bottom &&
           pos.y <= bottom + BLOCK_HEIGHT * DEFAULT_ROW_BLOCK_COUNT;
}

int Coordinate::AssumeMovingDirection(Vec2 inPrevPos, Vec2 inCurrPos, int inPrevIndex)
{
    const Vec2 way = inCurrPos - inPrevPos;
    // The longer axis wins and a tie goes sideways; no movement at all counts as right. A way of
    // (3, -5) from cell 13 on 11 columns leads down to 24.
    if (std::abs(way.x) >= std::abs(way.y))
        return inPrevIndex + (way.x < 0 ? -1 : 1);
    return inPrevIndex + (way.y < 0 ? BoardSize::COL_COUNT : -BoardSize::COL_COUNT);
}

int Coordinate::GetCenterIndex()
{
    return ToIdxNumber(4, 4);
}

int Coordinate::ToIdxNumber(int x, int y)
{
    return x + y * BoardSize::COL_COUNT;
}

int Coordinate::ToIdxNumber(float x, float y)
{
    return int(x + y * BoardSize::COL_COUNT);
}

Coordinate::RowAndColumn Coordinate::To2DIndex(int inIndex)
{
    return {inIndex / BoardSize::COL_COUNT, inIndex % BoardSize::COL_COUNT};
}

// ---- The isometric world

Vec2 Coordinate::IsoCoordToIsoTileIndex(float isoX, float isoZ)
{
    const float cell = IsoConfig::Instance().SNAP_SIZE_ON_ISO();
    return {std::trunc(isoX / cell), std::trunc(isoZ / cell)};
}

Vec3 Coordinate::IsoTileIndexToIsoCoord(float xIndex, float zIndex, int sizeX, int sizeZ)
{
    return Vec3((sizeX - 1) * 0.5f + xIndex, 0, (sizeZ - 1) * 0.5f + zIndex) *
           IsoConfig::Instance().SNAP_SIZE_ON_ISO();
}

Vec3 Coordinate::GetTilePosition(Vec2 inTile)
{
    // The depth drops the fractions, so that places within one tile share it: (2, 3) and (2.6,
    // 3.6) both get -0.005. GetTileZPosition keeps them and gives -0.0062 for the second.
    return {(inTile.y - inTile.x) * TILE_WIDTH, (inTile.x + inTile.y) * TILE_HEIGHT * -0.5f,
            (std::trunc(inTile.x) + std::trunc(inTile.y)) * -0.001f};
}

float Coordinate::GetTileZPosition(float x, float y)
{
    return -((x + y) * 0.001f);
}

Vec2 Coordinate::ConvertToTopBasedIndex(Vec2 inIndex)
{
    return {inIndex.x + WORLD_TILE_ROW_COUNT * 0.5f, inIndex.y + WORLD_TILE_COL_COUNT * 0.5f};
}
