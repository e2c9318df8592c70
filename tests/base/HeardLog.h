#pragma once
#include "base/Log.h"
#include <mutex>

/// Keeps what is logged while it lives, by whatever thread.
class HeardLog : public Tracked {
public:
    using List = std::vector<std::string>;

    HeardLog()
        : _before(Log::SetHandler([this](ELogType inType, std::string_view inText) { Hear(inType, inText); }))
    {
        // Errors that end a callback come past every handler.
        Log::Stream().Add(this, [this](ELogType inType, std::string_view inText, const StackTrace&) {
            Hear(inType, inText);
        });
    }
    ~HeardLog() override { Log::SetHandler(_before); }

    List Lines() const { return Copy(_lines); }
    /// Those that are more than information.
    List Troubles() const { return Copy(_troubles); }
    void Forget()
    {
        const std::lock_guard lock(_mutex);
        _lines.clear();
        _troubles.clear();
    }

private:
    void Hear(ELogType inType, std::string_view inText)
    {
        const std::lock_guard lock(_mutex);
        _lines.emplace_back(inText);
        if (inType != ELogType::LOG)
            _troubles.emplace_back(inText);
    }
    List Copy(const List& inList) const
    {
        const std::lock_guard lock(_mutex);
        return inList;
    }

    mutable std::mutex _mutex;
    List _lines, _troubles;
    Log::Handler _before;
};
