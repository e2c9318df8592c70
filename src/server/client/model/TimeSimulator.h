#pragma once
#include "base/DateTime.h"

/// The server's clock. Each answer sets it, also backwards; from the log-in on it runs between the answers
/// with the device's real time, also in the background. Until the first answer it is the device's.
class TimeSimulator {
public:
    TimeSimulator();

    /// With the stamp of an answer, in milliseconds since 1970.
    void Simulate(double inStamp);
    /// False when it runs already.
    bool Start() { return !std::exchange(_isRunning, true); }
    void Stop();

    /// In whole milliseconds since 1970.
    double Stamp() const;
    DateTime serverTime() const { return DateTime::FromUnixMilliseconds(Stamp()); }
    DateTime localServerTime() const { return serverTime() + GMT(); }
    double serverTimeToUnix() const { return Stamp() / 1000; }

    /// The server's zone.
    void SetGMT(int inHours) { _GMT = inHours * 1h; }
    TimeSpan GMT() const { return _GMT; }

private:
    double latestServerTime = 0;
    /// When the last stamp came, in the device's real seconds.
    double preTimeSinceUp = 0;
    bool _isRunning = false;
    TimeSpan _GMT;
};
