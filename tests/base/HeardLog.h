#pragma once
#include "base/Log.h"

/// Keeps what is logged while it lives.
class HeardLog : public Tracked {
public:
    HeardLog()
        : _before(Log::SetHandler([this](ELogType, std::string_view inText) { lines.emplace_back(inText); }))
    {
        // Errors that end a callback come past every handler.
        Log::Stream().Add(this, [this](ELogType, std::string_view inText, const StackTrace&) {
            lines.emplace_back(inText);
        });
    }
    ~HeardLog() override { Log::SetHandler(_before); }

    std::vector<std::string> lines;

private:
    Log::Handler _before;
};
