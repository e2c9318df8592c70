#pragma once
#include "base/Event.h"

class StackTrace;

enum class ELogType { ERROR, ASSERT, WARNING, LOG, EXCEPTION };

/// The game's log. The handler that writes can be replaced; calls may come from any thread.
namespace Log {
void Info(std::string_view inText);
void Warning(std::string_view inText);
void Error(std::string_view inText);
void Exception(std::string_view inText);
/// What the four above come down to.
void Write(ELogType inType, std::string_view inText);
/// Reports the error that ended a callback, past any handler.
void Uncaught(std::string_view inText);

using Handler = std::function<void(ELogType, std::string_view inText)>;
/// Puts a handler in place of the standard error output, and returns the one before. An empty handler brings
/// the output back. A handler hears one line at a time, from whatever thread, and none after it was replaced.
Handler SetHandler(Handler inHandler);

/// What reaches the standard error output from the main thread is heard here as well, with the calls that led
/// to it: every line while no handler is set, and every uncaught error. Lines that a listener logs are not
/// heard again.
Event<ELogType, std::string_view, const StackTrace&>& Stream();
} // namespace Log
