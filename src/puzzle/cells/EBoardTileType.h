#pragma once
#include "puzzle/cells/KindSet.h"

/// The ground of a cell. A channel's kind is the start of its family and one of the six WAY_DELTA shapes.
namespace EBoardTileType {
enum : int {
    NOT_EXIST = 0,
    NORMAL = 1,

    ICE_LV_1 = 11,
    ICE_LV_5 = 15,

    WAY_DELTA_CLOSE = 0,
    WAY_DELTA_CURVE = 1,
    WAY_DELTA_STRAIGHT = 2,
    WAY_DELTA_STRAIGHT_1_SIDE = 3,
    WAY_DELTA_MIDDLE = 4,
    WAY_DELTA_MIDDLE_4_SIDE = 5,
    /// From a waterway's shape to the same shape of a gully.
    GULLY_WATER_WAY_DELTA = 10,

    WATER_WAY_START = 21,
    WATER_START_END = 21,
    WATER_CURVE = 22,
    WATER_STRAIGHT = 23,
    WATER_STRAIGHT_1_SIDE = 24,
    WATER_MIDDLE = 25,
    WATER_MIDDLE_4_SIDE = 26,
    WATER_WAY_END = 26,
    WATER_EDGE_POINT = 27,

    /// Dry channels.
    GULLY_START = 31,
    GULLY_START_END = 31,
    GULLY_CURVE = 32,
    GULLY_STRAIGHT = 33,
    GULLY_STRAIGHT_1_SIDE = 34,
    GULLY_MIDDLE = 35,
    GULLY_MIDDLE_4_SIDE = 36,
    GULLY_END = 36,
    GULLY_EDGE_POINT = 37,

    /// Gullies that rain has filled.
    WATER_GULLY_START = 41,
    WATER_GULLY_START_END = 41,
    WATER_GULLY_CURVE = 42,
    WATER_GULLY_STRAIGHT = 43,
    WATER_GULLY_STRAIGHT_1_SIDE = 44,
    WATER_GULLY_MIDDLE = 45,
    WATER_GULLY_MIDDLE_4_SIDE = 46,
    WATER_GULLY_END = 46,

    SEAL_SEA_START = 51,
    SEAL_SEA_START_END = 51,
    SEAL_SEA_CURVE = 52,
    SEAL_SEA_STRAIGHT = 53,
    SEAL_SEA_STRAIGHT_1_SIDE = 54,
    SEAL_SEA_MIDDLE = 55,
    SEAL_SEA_MIDDLE_4_SIDE = 56,
    SEAL_SEA_END = 56,
    SEAL_SHORELINE = 60,
};
}

/// The rules that a kind of ground falls under.
namespace EBoardTileTypeUtil {
using namespace EBoardTileType;

inline constexpr KindSet IsIceTile = {{ICE_LV_1, ICE_LV_5}};
inline constexpr KindSet IsRemovable = IsIceTile;
inline constexpr KindSet IsHiddenObjectLocatable = IsIceTile;
inline constexpr KindSet IsRemovalbleByOneAttack = KindSet::AllBut({{ICE_LV_1 + 1, ICE_LV_5}});
/// May be a goal of a level.
inline constexpr KindSet IsMissionType = {ICE_LV_1};
inline constexpr KindSet IsWaterway = {{WATER_WAY_START, WATER_WAY_END}};
inline constexpr KindSet IsGully = {{GULLY_START, GULLY_END}};
inline constexpr KindSet IsWaterGully = {{WATER_GULLY_START, WATER_GULLY_END}};
inline constexpr KindSet IsSealSea = {{SEAL_SEA_START, SEAL_SEA_END}};
inline constexpr KindSet IsCurveWayTile = {WATER_CURVE, GULLY_CURVE};

constexpr int GetNextTypeByAttack(int inType)
{
    return inType - 1;
}
} // namespace EBoardTileTypeUtil
