#pragma once
#include "engine/Geometry.h"

namespace MRVMath {
/// Whether the value lies between the two, whichever is smaller; each end belongs to it or does not.
bool CheckInnerValue(float inValue, float inA, float inB, bool inIncludingMin, bool inIncludingMax);

/// Where the line from A1 to A2 crosses the one from B1 to B2. None for parallel lines, and for two that
/// begin at the same point.
std::optional<Vec2> GetIntersectPoint(Vec2 inA1, Vec2 inA2, Vec2 inB1, Vec2 inB2);
inline bool HasIntersectPoint(Vec2 inA1, Vec2 inA2, Vec2 inB1, Vec2 inB2)
{
    return GetIntersectPoint(inA1, inA2, inB1, inB2).has_value();
}
} // namespace MRVMath

namespace ExtensionMethod {
inline Color SetAlpha(Color inColor, float inAlpha)
{
    return {inColor.r, inColor.g, inColor.b, inAlpha};
}
inline Vec3 SetZ(Vec3 inPoint, float inZ)
{
    return {inPoint.x, inPoint.y, inZ};
}
} // namespace ExtensionMethod
