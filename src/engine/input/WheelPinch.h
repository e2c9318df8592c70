#pragma once
#include "engine/input/Input.h"

/// Makes two fingers of the mouse's wheel, close together at the pointer: they come down with its first step,
/// spread or close with each, and leave when it has rested. Not while only one finger counts.
namespace WheelPinch {
/// Once a frame, with the steps that nobody else has taken.
void Update(float inSteps);
bool IsItsFinger(const Touch& inTouch);
} // namespace WheelPinch
