#pragma once
#include "base/DateTime.h"
#include "foundation/lifetimes/MRVBehaviour.h"

/// Watches the app leave and come back: after more than a moment away the server's session is refreshed, and
/// after very long the game starts again from the title. The start-up makes it, through
/// `MrvSingletonManager`.
class SessionManager : public MRVBehaviour {
public:
    /// Begins to count anew.
    void Clear();
    /// Tells the player that the game starts again, and does it, when he was away for too long or the hour of
    /// the day for it has passed. The town asks, when that cuts off nothing.
    bool CheckReboot();

protected:
    void OnCreate() override { Clear(); }
    void OnFocus(bool inHasFocus) override;
    void OnPause(bool inIsPaused) override;

private:
    void OnReturn(double inSecondsAway);

    /// On the clock of `Clock::Real`; none before the first time.
    std::optional<double> _leftAt;
    DateTime _targetRebootTime;
    bool _needReboot = false;
};
