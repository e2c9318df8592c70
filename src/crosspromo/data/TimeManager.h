#pragma once
#include "base/DateTime.h"

/// The clock of the promotion server. It is not the game's: the two servers may disagree.
namespace CrossPromotion::TimeManager {
/// Milliseconds since 1970, UTC. `OnServerTmChanged` has to follow.
void SetServerTimeStamp(double inMilliseconds);
void OnServerTmChanged();
/// The device's until the server has spoken. Setting the device's clock forward doesn't move it.
DateTime GetUtcNow();
/// In the server's own zone, which the dates of the player's records are written in.
DateTime GetServerLocalNow();
DateTime GetTimeFromUnixTimeStamp(double inMilliseconds);
} // namespace CrossPromotion::TimeManager
