#include "engine/input/WheelPinch.h"
#include "engine/Clock.h"

namespace {
constexpr int RESTING_FINGER = 100, MOVING_FINGER = 101;
/// Pixels between the two fingers at first, and how many times as far a step of the wheel takes them apart.
constexpr float FIRST_SPREAD = 8, SPREAD_PER_STEP = 1.12f;
/// How long the wheel rests before the fingers leave: long enough for a camera to catch up with them.
constexpr double SECONDS_OF_REST = 0.25;

struct Pinch {
    Vec2 place;
    float spread = FIRST_SPREAD;
    double endsAt = 0;
};
std::optional<Pinch> PINCH;
} // namespace

void WheelPinch::Update(float inSteps)
{
    if (!PINCH && inSteps != 0 && Input::IsMultiTouch() && Input::Touches().empty()) {
        PINCH = Pinch{Input::PointerPosition()};
        Input::Press(PINCH->place, RESTING_FINGER);
        Input::Press(PINCH->place + Vec2{PINCH->spread, 0}, MOVING_FINGER);
    }
    if (!PINCH)
        return;
    if (inSteps != 0) {
        PINCH->spread = std::clamp(PINCH->spread * std::pow(SPREAD_PER_STEP, inSteps), FIRST_SPREAD / 2,
                                   FIRST_SPREAD * 2);
        PINCH->endsAt = Clock::Unscaled() + SECONDS_OF_REST;
        Input::Move(PINCH->place + Vec2{PINCH->spread, 0}, MOVING_FINGER);
    } else if (Clock::Unscaled() >= PINCH->endsAt) {
        // The moving one first: when it has to wait a frame, so does the other.
        Input::Release(MOVING_FINGER);
        Input::Release(RESTING_FINGER);
        PINCH.reset();
    }
}

bool WheelPinch::IsItsFinger(const Touch& inTouch)
{
    return inTouch.fingerId == RESTING_FINGER || inTouch.fingerId == MOVING_FINGER;
}
