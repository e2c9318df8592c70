#pragma once
#include "base/Callback.h"

class SceneObject;

/// How things leap over the board that are not on it as blocks.
namespace GoalFlight {

/// Lower rows leap higher.
float GetJumpHeight(int inFromIndex, int inBase);
/// All pictures of a thing, also those that are hidden now.
void SetSortingLayer(const SceneObject& inThing, std::string_view inName);
/// From the effect layer to a goal on the panel, which shows it when it lands. What is no goal of the stage
/// has landed at once.
void ToMissionUI(SceneObject& inThing, int inFromIndex, int inKey, float inSeconds, Callback<> onLanded);

} // namespace GoalFlight
