#pragma once
#include "engine/SceneObject.h"

/// The goals of the loaded stage, side by side about the middle of a row.
namespace GoalRow {
/// How many of each are needed.
void Show(SceneObject& inRow);
/// How far the player has come with them.
void ShowProgress(SceneObject& inRow);
} // namespace GoalRow
