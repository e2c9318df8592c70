#pragma once
#include "base/DateTime.h"

/// Times as timers all over the game show them, and as the server writes them. The server's clock itself is
/// `TimeSimulator`.
namespace TimeManager {
/// "01:01:01"; hours may be more than a day. "00:00:00" for less than nothing.
std::string GetTimeString(int inTotalSeconds);

/// On the server's clock.
DateTime GetUtcNow();
DateTime GetTimeFromUnixTimeStamp(double unixTimeStamp, bool isMilliSeconds);
/// Milliseconds since 1970. This one gives their fraction as well; the others give whole ones.
double ConvertToUnixTime(DateTime inTime);
double GetUnixTimeStamp(DateTime inTime);
double GetUnixTimeStampNow();
double GetUnixTimeStampServerNow();
} // namespace TimeManager
