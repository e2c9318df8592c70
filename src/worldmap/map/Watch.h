#pragma once
#include "base/Log.h"
#include "base/Text.h"
#include "engine/Clock.h"

/// A stopwatch for lines in the log. It is never set back.
class Watch {
public:
    static void Start() { _startedAt = _startedAt.value_or(Clock::Real()); }
    /// Logs the milliseconds of all runs so far.
    static void Stop(std::string_view inPrefix)
    {
        if (_startedAt)
            _seconds += Clock::Real() - *std::exchange(_startedAt, std::nullopt);
        Log::Info(Text::Format("{0}{1}", inPrefix, int64_t(_seconds * 1000)));
    }

private:
    static inline std::optional<double> _startedAt;
    static inline double _seconds = 0;
};
