#pragma once
#include "engine/motion/Tween.h"

/// A counter that has changed gives a start. Its own size is 1.
inline void Punch(Transform& outTarget, float inSeconds)
{
    constexpr float STRENGTH = 0.2f;
    Tween::KillAll(outTarget);
    outTarget.SetLocalScale(1);
    Tween::PunchScale(outTarget, {STRENGTH, STRENGTH, STRENGTH}, inSeconds);
}
