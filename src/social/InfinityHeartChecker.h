#pragma once
#include "base/DateTime.h"

/// Items that let the player start stages without hearts until they run out. Who wants to hear of new ones
/// listens to `item_set` of the user model.
namespace InfinityHeartChecker {
/// Until the last of them ends; below 0 when there is none.
TimeSpan GetLeftTime();
/// The very moment of the end still counts.
bool IsPlaying();
} // namespace InfinityHeartChecker
