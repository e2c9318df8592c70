/*
 * Sends each log line either to the replaceable handler or to the standard error output, from
 * where the main thread also passes it to the listeners of Stream. Write makes that choice under
 * the lock; Uncaught goes straight to Output.
 */
#include "base/Log.h"
#include "base/StackTrace.h"
#include <cstdio>
#include <mutex>
#include <thread>

namespace {
// Held while a handler writes: it needn't care for other threads, and when it is replaced it may go at once.
// It may itself log.
std::recursive_mutex MUTEX;
const auto MAIN_THREAD = std::this_thread::get_id();

Log::Handler& CurrentHandler()
{
    // Never destroyed, so that logging still works while other statics are torn down.
    static auto* handler = new Log::Handler;
    return *handler;
}

void Print(ELogType inType, std::string_view inText)
{
    static constexpr const char* NAMES[] = {"error", "assert", "warning", "info", "exception"};
    std::fprintf(stderr, "%s: %.*s\n", NAMES[int(inType)], int(inText.size()), inText.data());
}

void Output(ELogType inType, std::string_view inText, StackTrace (*inTrace)())
{
    Print(inType, inText);
    // Only the main thread gets as far as reading this, so it needs no lock.
    static bool isHeard = false;
    if (std::this_thread::get_id() != MAIN_THREAD || isHeard || Log::Stream().IsEmpty())
        return;
    isHeard = true;
    try {
        // The trace is taken only here, once somebody is known to listen.
        Log::Stream()(inType, inText, inTrace());
    } catch (const std::exception& error) {
        Print(ELogType::EXCEPTION, error.what());
    }
    isHeard = false;
}
} // namespace

void Log::Write(ELogType inType, std::string_view inText)
{
    std::unique_lock lock(MUTEX);
    // It may replace itself.
    if (const Handler handler = CurrentHandler())
        return handler(inType, inText);
    // Listeners run without the lock and don't hold up other threads.
    lock.unlock();
    Output(inType, inText, StackTrace::Here);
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

void Log::Uncaught(std::string_view inText)
{
    Output(ELogType::EXCEPTION, inText, StackTrace::OfLastError);
}

Log::Handler Log::SetHandler(Handler inHandler)
{
    // Waits until a handler that is running on another thread has returned.
    std::lock_guard lock(MUTEX);
    return std::exchange(CurrentHandler(), std::move(inHandler));
}

Event<ELogType, std::string_view, const StackTrace&>& Log::Stream()
{
    static auto* stream = new Event<ELogType, std::string_view, const StackTrace&>;
    return *stream;
}
