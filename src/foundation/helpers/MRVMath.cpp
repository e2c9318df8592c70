#include "foundation/helpers/MRVMath.h"

bool MRVMath::CheckInnerValue(float inValue, float inA, float inB, bool inIncludingMin, bool inIncludingMax)
{
    const auto [min, max] = std::minmax(inA, inB);
    return (inIncludingMin ? inValue >= min : inValue > min) &&
           (inIncludingMax ? inValue <= max : inValue < max);
}

std::optional<Vec2> MRVMath::GetIntersectPoint(Vec2 inA1, Vec2 inA2, Vec2 inB1, Vec2 inB2)
{
    const auto cross = [](Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; };
    const Vec2 a = inA2 - inA1, b = inB2 - inB1, between = inA1 - inB1;
    const float divisor = cross(a, b);
    if (divisor == 0)
        return std::nullopt;
    // How far along each line the crossing lies, 0 to 1.
    const float onA = cross(b, between) / divisor, onB = cross(a, between) / divisor;
    const bool isOnBoth = onA >= 0 && onA <= 1 && onB >= 0 && onB <= 1;
    if (!isOnBoth || (onA == 0 && onB == 0))
        return std::nullopt;
    return inA1 + a * onA;
}
