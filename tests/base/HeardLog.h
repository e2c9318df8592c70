#pragma once
#include "base/Log.h"

/// Keeps what is logged while it lives.
class HeardLog : public Tracked {
public:
    HeardLog()
        : _before(Log::SetHandler([this](ELogType inType, std::string_view inText) { Hear(inType, inText); }))
    {
        // Errors that end a callback come past every handler.
        Log::Stream().Add(this, [this](ELogType inType, std::string_view inText, const StackTrace&) {
            Hear(inType, inText);
        });
    }
    ~HeardLog() override { Log::SetHandler(_before); }

    std::vector<std::string> lines;
    /// Those that are more than information.
    std::vector<std::string> troubles;

private:
    void Hear(ELogType inType, std::string_view inText)
    {
        lines.emplace_back(inText);
        if (inType != ELogType::LOG)
            troubles.emplace_back(inText);
    }

    Log::Handler _before;
};
