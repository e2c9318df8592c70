#pragma once
#include "base/Common.h"

/// How long something takes, as timers all over the game show it. The server's clock itself is
/// `ServerModel::serverTime`.
namespace TimeManager {
/// "01:01:01"; hours may be more than a day. "00:00:00" for less than nothing.
std::string GetTimeString(int inTotalSeconds);
} // namespace TimeManager
