/*
 * Computes directions from cell indices, from angles and from each other. The arithmetic relies on
 * the numbers running clockwise in steps of 45 degrees from TOP = 0: main directions are even,
 * opposites differ by 4, and a full turn is 8. Steps between cells are told by the current column
 * count.
 */
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/BoardSize.h"
#include "puzzle/cells/IndexUtil.h"

int EDirectionUtil::GetDirectionAToB(int inAIndex, int inBIndex)
{
    const bool isForward = inAIndex <= inBIndex;
    const int difference = std::abs(inAIndex - inBIndex);
    if (difference == 1) {
        // The last cell of a row and the first of the next, such as 10 and 11 on 11 columns, also
        // differ by one.
        if (!IndexUtil::IsSameRow(inAIndex, inBIndex))
            return EDirection::NONE;
        return isForward ? EDirection::RIGHT : EDirection::LEFT;
    }
    if (difference == BoardSize::COL_COUNT)
        return isForward ? EDirection::BOTTOM : EDirection::TOP;
    if (difference == BoardSize::COL_COUNT + 1)
        return isForward ? EDirection::BOTTOM_RIGHT : EDirection::TOP_LEFT;
    if (difference == BoardSize::COL_COUNT - 1)
        return isForward ? EDirection::BOTTOM_LEFT : EDirection::TOP_RIGHT;
    return EDirection::NONE;
}

int EDirectionUtil::DirectionToDegree(int inDirection)
{
    return inDirection >= 0 && inDirection < EDirection::COUNT ? (10 - inDirection) % 8 * 45 : 0;
}

int EDirectionUtil::DegreeToDirection(float degree)
{
    // Half a step is added so that the floor rounds to the nearest direction. -90 becomes 270,
    // then 6, then BOTTOM; 350 gives 8, a full turn, which is RIGHT again.
    const float turn = std::floor(((degree < 0 ? degree + 360 : degree) + 22.5f) / 45);
    return turn >= 0 && turn <= 8 ? (10 - int(turn)) % 8 : EDirection::NONE;
}

int EDirectionUtil::GetCenterDirectionAToBToC(int lhs, int center, int rhs)
{
    if (lhs == -1 || rhs == -1)
        return EDirection::NONE;
    const int in = GetDirectionAToB(lhs, center), out = GetDirectionAToB(center, rhs);
    if (in == out)
        return in;
    if (!IsMainDirection(in) || !IsMainDirection(out) || IsOpposite(in, out))
        return EDirection::NONE;
    // RIGHT and BOTTOM average to 3, BOTTOM_RIGHT. TOP and LEFT, 0 and 6, would average to 3 as
    // well, hence their own case.
    return std::abs(in - out) == EDirection::LEFT ? EDirection::TOP_LEFT : (in + out) / 2;
}

int EDirectionUtil::Diff(int lhs, int rhs)
{
    const auto withoutEnd = [](int inDirection) {
        return IsEndPointDirection(inDirection) ? inDirection - EDirection::END_POINT_DELTA : inDirection;
    };
    const int difference = std::abs(withoutEnd(lhs) - withoutEnd(rhs));
    // Takes the shorter way round: TOP and TOP_LEFT differ by 7 but are one step apart.
    return difference < 5 ? difference : 8 - difference;
}

bool EDirectionUtil::IsMatchEndPoint(int inDirection, int inEndPointDirection, bool isDiagonal)
{
    const int end = inEndPointDirection - EDirection::END_POINT_DELTA;
    if (!isDiagonal)
        return end == inDirection;
    return IsMainDirection(inDirection) && IsMainDirection(end) && !IsOpposite(inDirection, end);
}

int EDirection4Util::GetDirectionAToB(int inAIndex, int inBIndex)
{
    return ConvertEDirectionToEDirection4(EDirectionUtil::GetDirectionAToB(inAIndex, inBIndex));
}
