#pragma once
#include "base/Common.h"

/// The way into the game for the app's native side, and for what stands in for it: a text for a method that a
/// component of the named object lists in its `Methods`.
namespace NativeMessages {
/// From any thread. It arrives before the next frame looks at the input; when nobody has the method it is
/// dropped.
void Send(std::string inObject, std::string inMethod, std::string inText);
} // namespace NativeMessages
