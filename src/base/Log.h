#pragma once
#include "base/Common.h"

enum class ELogType { ERROR, ASSERT, WARNING, LOG, EXCEPTION };

/// The game's log. The handler that writes can be replaced; calls may come from any thread.
namespace Log {
void Info(std::string_view inText);
void Warning(std::string_view inText);
void Error(std::string_view inText);
/// An error that ended a callback.
void Exception(std::string_view inText);
/// What the four above come down to.
void Write(ELogType inType, std::string_view inText);

using Handler = std::function<void(ELogType, std::string_view inText)>;
/// Puts another handler in place of the one that writes to the standard error output, and returns the one
/// before. An empty handler brings the default back.
Handler SetHandler(Handler inHandler);
} // namespace Log
