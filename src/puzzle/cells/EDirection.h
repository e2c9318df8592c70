#pragma once

/// The eight directions, clockwise from the top. Gravity, ways and neighbours speak in them.
namespace EDirection {
enum : int {
    NONE = -1,
    START = 0,
    TOP = 0,
    TOP_RIGHT = 1,
    RIGHT = 2,
    BOTTOM_RIGHT = 3,
    BOTTOM = 4,
    BOTTOM_LEFT = 5,
    LEFT = 6,
    TOP_LEFT = 7,
    END = 7,
    COUNT = 8,

    /// Where a path of gravity ends: a main direction and END_POINT_DELTA.
    END_POINT_DELTA = 100,
    END_POINT_START = 100,
    END_POINT_TOP = 100,
    END_POINT_RIGHT = 102,
    END_POINT_BOTTOM = 104,
    END_POINT_LEFT = 106,
    END_POINT_END = 106,
};
}

/// The four sides of a cell: swaps and warps speak in them.
namespace EDirection4 {
enum : int { NOT_DEFINED = -1, TOP = 0, RIGHT = 1, BOTTOM = 2, LEFT = 3 };
}

namespace EDirectionUtil {
/// Up, right, down or left.
constexpr bool IsMainDirection(int inDirection)
{
    return inDirection >= 0 && inDirection < EDirection::COUNT && inDirection % 2 == 0;
}

/// From a cell to one beside it, told by the difference of the indices alone: only a step within a row is
/// checked for the row's end. NONE when the difference is no step.
int GetDirectionAToB(int inAIndex, int inBIndex);
constexpr int GetOppositeDirection(int inDirection)
{
    return inDirection >= 4 ? inDirection - 4 : inDirection + 4;
}
constexpr bool IsOpposite(int lhs, int rhs)
{
    return lhs - rhs == 4 || rhs - lhs == 4;
}

/// Counter-clockwise from the right; 0 for what is no direction.
int DirectionToDegree(int inDirection);
/// The nearest direction; NONE beyond a full turn.
int DegreeToDirection(float degree);

/// Where the way turns at the middle one of three cells; the way's own direction where it runs straight.
int GetCenterDirectionAToBToC(int lhs, int center, int rhs);
/// The steps of 45 degrees between two directions, 0 to 4. End points count as their directions.
int Diff(int lhs, int rhs);

constexpr bool IsEndPointDirection(int inDirection)
{
    return inDirection >= EDirection::END_POINT_START && inDirection <= EDirection::END_POINT_END;
}
/// Whether a path in this direction may end at that end point. A diagonal step may end at all but the
/// opposite.
bool IsMatchEndPoint(int inDirection, int inEndPointDirection, bool isDiagonal);
} // namespace EDirectionUtil

namespace EDirection4Util {
/// From a cell to its neighbour; NOT_DEFINED when they are no neighbours.
int GetDirectionAToB(int inAIndex, int inBIndex);
constexpr int ConvertEDirectionToEDirection4(int inDirection)
{
    return inDirection >= 0 && inDirection < EDirection::COUNT && inDirection % 2 == 0
               ? inDirection / 2
               : EDirection4::NOT_DEFINED;
}
constexpr int ConvertEDirection4ToEDirection(int inDirection)
{
    return inDirection >= 0 && inDirection < 4 ? inDirection * 2 : EDirection::NONE;
}
constexpr int GetOppositeDirection(int inDirection)
{
    return inDirection >= 0 && inDirection < 4 ? (inDirection + 2) % 4 : EDirection4::NOT_DEFINED;
}
} // namespace EDirection4Util
