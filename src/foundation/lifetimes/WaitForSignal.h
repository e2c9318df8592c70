#pragma once
#include "engine/Routine.h"

/// A flag that a suspended step waits on. A wait lowers it again at its end, so one signal serves several in
/// a row.
///
///     Server::init_session().Send({this, [this](bool) { _answered.Signal(); }});
///     co_await _answered.Wait();
class WaitForSignal {
public:
    void Signal() { _signal = true; }
    bool signal() const { return _signal; }

    /// Ends at the signal, at once if it came before; or when more than inTimeout seconds have passed, if
    /// that is above 0.
    Routine Wait(float inTimeout = 0);

private:
    bool _signal = false;
};
