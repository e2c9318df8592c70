#pragma once
#include "engine/files/Preferences.h"
#include "foundation/lifetimes/MRVBehaviour.h"

/// Counts the seconds that the player really plays, and reports them to the server: after a while away, or at
/// the next log-in.
class SessionObserver : public MRVBehaviour {
public:
    /// At every log-in.
    static void Init();
    /// One step of counting, with the seconds since the one before.
    void CheckSessionTime(double inSeconds);

protected:
    void OnCreate() override;
    void OnPause(bool) override { Preferences::SaveNotes(); }
    void OnQuit() override { Preferences::SaveNotes(); }

private:
    static void SendSessionTime(double inSeconds);
    void Keep();
    Routine Co_Counter();

    double _sessionTime = 0, _savedTime = 0;
};
