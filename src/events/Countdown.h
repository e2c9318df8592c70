#pragma once
#include "base/DateTime.h"

/// The time until a moment of the server's local clock.
namespace Countdown {
TimeSpan Until(DateTime inEnd);
/// Without the fraction, and within what an int holds.
int SecondsUntil(DateTime inEnd);
/// "3 d left", and on the last day "07:59:30".
std::string DaysOrClock(DateTime inEnd);
} // namespace Countdown
