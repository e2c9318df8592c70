#include "base/Log.h"
#include <cstdio>
#include <mutex>

namespace {
std::mutex MUTEX;

void WriteToErrorOutput(ELogType inType, std::string_view inText)
{
    static constexpr const char* NAMES[] = {"error", "assert", "warning", "info", "exception"};
    std::fprintf(stderr, "%s: %.*s\n", NAMES[int(inType)], int(inText.size()), inText.data());
}

Log::Handler& CurrentHandler()
{
    static auto* handler = new Log::Handler(WriteToErrorOutput);
    return *handler;
}
} // namespace

void Log::Write(ELogType inType, std::string_view inText)
{
    // The handler may itself log: it runs outside the lock.
    Handler handler;
    {
        std::lock_guard lock(MUTEX);
        handler = CurrentHandler();
    }
    handler(inType, inText);
}

void Log::Info(std::string_view inText)
{
    Write(ELogType::LOG, inText);
}
void Log::Warning(std::string_view inText)
{
    Write(ELogType::WARNING, inText);
}
void Log::Error(std::string_view inText)
{
    Write(ELogType::ERROR, inText);
}
void Log::Exception(std::string_view inText)
{
    Write(ELogType::EXCEPTION, inText);
}

Log::Handler Log::SetHandler(Handler inHandler)
{
    std::lock_guard lock(MUTEX);
    return std::exchange(CurrentHandler(), inHandler ? std::move(inHandler) : Handler(WriteToErrorOutput));
}
