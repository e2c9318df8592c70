/*
 * Keeps the game's clocks, which BeginFrame moves on once a frame. The getters return stored
 * values, so they agree throughout a frame; Real alone reads the system's clock at each call.
 */
#include "engine/Clock.h"
#include <ctime>

namespace {
constexpr float LONGEST_DELTA = 0.1f;
// How much of the newest frame goes into the smoothed one.
constexpr float NEWEST_SHARE = 0.2f;

double SinceBoot()
{
    timespec time;
    clock_gettime(CLOCK_BOOTTIME, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

const double START = SinceBoot();
// A negative LAST_FRAME_AT means that no frame has begun yet; the first then lasts 0 unless the
// length is fixed.
double LAST_FRAME_AT = -1, NOW = 0, UNSCALED = 0, SCENE_BEGAN_AT = 0;
float DELTA = 0, SMOOTH_DELTA = 0, SCALE = 1, FIXED_DELTA = 0;
int64_t FRAME = 0;
} // namespace

float Clock::Delta()
{
    return DELTA;
}
float Clock::SmoothDelta()
{
    return SMOOTH_DELTA;
}
double Clock::Now()
{
    return NOW;
}
double Clock::SinceSceneLoad()
{
    return NOW - SCENE_BEGAN_AT;
}
double Clock::Unscaled()
{
    return UNSCALED;
}
double Clock::Real()
{
    return SinceBoot() - START;
}
int64_t Clock::Frame()
{
    return FRAME;
}
float Clock::Scale()
{
    return SCALE;
}
void Clock::SetScale(float inScale)
{
    SCALE = inScale;
}
void Clock::FixDelta(float inSeconds)
{
    FIXED_DELTA = inSeconds;
}
float Clock::FixedDelta()
{
    return FIXED_DELTA;
}

void Clock::BeginFrame()
{
    const double real = Real();
    // A frame of 0.5 seconds counts as 0.1; at scale 2 Now gains 0.2 and Unscaled 0.1. A fixed
    // length replaces the cap.
    float passed = LAST_FRAME_AT < 0 ? 0 : std::min(float(real - LAST_FRAME_AT), LONGEST_DELTA);
    if (FIXED_DELTA > 0)
        passed = FIXED_DELTA;
    LAST_FRAME_AT = real;
    DELTA = passed * SCALE;
    SMOOTH_DELTA =
        FIXED_DELTA > 0 || SMOOTH_DELTA == 0 ? DELTA : SMOOTH_DELTA + (DELTA - SMOOTH_DELTA) * NEWEST_SHARE;
    NOW += DELTA;
    UNSCALED += passed;
    ++FRAME;
}

void Clock::BeginScene()
{
    SCENE_BEGAN_AT = NOW;
}
