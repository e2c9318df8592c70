#pragma once
#include "base/Callback.h"

/// A mission that the player has chosen, in the list or by its clock.
namespace MissionStart {
/// Its scenes have the town to themselves. After the last, however it ended, the player may touch it again,
/// and it gets its life back; then comes the callback.
void Play(int inAreaId, const std::string& inMissionId, Callback<> inCallback = {});
} // namespace MissionStart
