#pragma once
#include "engine/Geometry.h"
#include "engine/motion/Ease.h"

class Transform;

/// The curves that rewards, effects and birds fly along. A curve begins at its first point when t is 0 and
/// ends at its last when t is 1.
namespace FlyingPath {
/// With any number of control points between the ends; in the plane or in space.
template <class Point, size_t COUNT> Point Bezier(std::array<Point, COUNT> inPoints, float t)
{
    for (size_t left = COUNT - 1; left > 0; --left)
        for (size_t i = 0; i < left; ++i)
            inPoints[i] = inPoints[i] * (1 - t) + inPoints[i + 1] * t;
    return inPoints[0];
}
template <class Point> Point Bezier2(Point inStart, Point inControl, Point inEnd, float t)
{
    return Bezier(std::array{inStart, inControl, inEnd}, t);
}
template <class Point> Point Bezier3(Point p0, Point p1, Point p2, Point p3, float t)
{
    return Bezier(std::array{p0, p1, p2, p3}, t);
}
inline Vec3 Bezier4(Vec2 p0, Vec2 p1, Vec2 p2, Vec2 p3, Vec2 p4, float t)
{
    return Bezier(std::array{p0, p1, p2, p3, p4}, t);
}
inline Vec3 Bezier5(Vec2 p0, Vec2 p1, Vec2 p2, Vec2 p3, Vec2 p4, Vec2 p5, float t)
{
    return Bezier(std::array{p0, p1, p2, p3, p4, p5}, t);
}
/// `Bezier2` for something with wings: it flutters along its own upward direction, so many times a second.
Vec3 Bezier2SineWave(Vec3 inStart, Vec3 inControl, Vec3 inEnd, float t, const Transform& inFlyer,
                     float inFrequency, float inAmplitude);

/// A control point that bends a straight flight to one side or the other: the start, turned around the end by
/// an angle between the two, in radians.
Vec3 GetRandomControlPointWithAngle(Vec3 inStart, Vec3 inEnd, float inMin, float inMax);
/// The point inA, turned counter-clockwise around inB.
Vec2 PullPointReferenceToLineWithAngle(Vec2 inA, Vec2 inB, float inRadians);
/// Between the two, and as often negative.
float GetRandomRadius(float inMin, float inMax);
/// The direction from inA to inB, in radians.
float AngleBetweenPoints(Vec2 inA, Vec2 inB);
inline double Hypotenuse(float inA, float inB)
{
    return std::hypot(double(inA), double(inB));
}
} // namespace FlyingPath

namespace Easings {
/// The curves for whoever moves something by hand, as the world's camera does. They are the tweens' own, but
/// with BACK it is four times as far past the goal, and a flash is linear: a flight doesn't come back.
float Interpolate(float inPart, EEase inEase);
} // namespace Easings
