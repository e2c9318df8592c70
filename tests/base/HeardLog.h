#pragma once
#include "base/Log.h"

/// Keeps what is logged while it lives, and keeps it off the screen.
class HeardLog {
public:
    HeardLog()
        : _before(Log::SetHandler([this](ELogType, std::string_view inText) { lines.emplace_back(inText); }))
    {
    }
    ~HeardLog() { Log::SetHandler(_before); }

    std::vector<std::string> lines;

private:
    Log::Handler _before;
};
