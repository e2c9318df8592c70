#pragma once
#include "base/DateTime.h"
#include "server/data/rows/Mission.h"

/// What the list, the popup and the bubble say of a mission that takes time.
namespace MissionTime {
/// In cash, to finish it now.
int PriceNow(const ServerStatics::Mission& inMission, TimeSpan inLeft);
/// "2 h 5 min", "2 h"; the last seconds are "1 min", and no time is "".
std::string DurationText(TimeSpan inSpan);
} // namespace MissionTime
