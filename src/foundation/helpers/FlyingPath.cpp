#include "foundation/helpers/FlyingPath.h"
#include "base/Random.h"
#include "engine/Clock.h"
#include "engine/Transform.h"
#include <numbers>

Vec3 FlyingPath::Bezier2SineWave(Vec3 inStart, Vec3 inControl, Vec3 inEnd, float t, const Transform& inFlyer,
                                 float inFrequency, float inAmplitude)
{
    const double speed = 2 * std::numbers::pi * inFrequency;
    const double swing = std::sin(speed * Clock::Now()) - std::sin(speed * (Clock::Now() - Clock::Delta()));
    const Vec3 up = Matrix::Of({}, inFlyer.Angles(), {1, 1, 1}).y;
    return Bezier2(inStart, inControl, inEnd, t) + up * (inAmplitude * float(swing));
}

float FlyingPath::GetRandomRadius(float inMin, float inMax)
{
    const float radius = Random::Float(inMin, inMax);
    return Random::Float(0, 1) < 0.5f ? radius : -radius;
}

Vec3 FlyingPath::GetRandomControlPointWithAngle(Vec3 inStart, Vec3 inEnd, float inMin, float inMax)
{
    return PullPointReferenceToLineWithAngle(inStart.XY(), inEnd.XY(), GetRandomRadius(inMin, inMax));
}

Vec2 FlyingPath::PullPointReferenceToLineWithAngle(Vec2 inA, Vec2 inB, float inRadians)
{
    const float angle = AngleBetweenPoints(inB, inA) + inRadians;
    return inB + Vec2{std::cos(angle), std::sin(angle)} * (inA - inB).Length();
}

float FlyingPath::AngleBetweenPoints(Vec2 inA, Vec2 inB)
{
    return std::atan2(inB.y - inA.y, inB.x - inA.x);
}

float Easings::Interpolate(float inPart, EEase inEase)
{
    constexpr auto BACK = [](float p) { return p * p * p - p * std::sin(p * std::numbers::pi_v<float>); };
    switch (inEase) {
    case EEase::FLASH:
        return inPart;
    case EEase::IN_BACK:
        return BACK(inPart);
    case EEase::OUT_BACK:
        return 1 - BACK(1 - inPart);
    case EEase::IN_OUT_BACK:
        return inPart < 0.5f ? BACK(2 * inPart) / 2 : 1 - BACK(2 - 2 * inPart) / 2;
    default:
        return Ease(inEase, inPart);
    }
}
