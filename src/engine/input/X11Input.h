#pragma once
#include "base/Common.h"

/// What SDL loses under X11.
///
/// It asks the input method about each key at once, but takes the letters only when nothing else waits:
/// behind the space that ended a syllable. And ibus keeps each key that ends a Korean syllable, and gives it
/// back behind the syllable in a way that SDL doesn't know: space, digits, Enter, the arrows, and Backspace.
namespace X11Input {
/// What is typed is heard only between these two.
void BeginText();
void EndText();
/// To be called when SDL has heard all that there is for now.
void TakeKeyBack();
/// Lets go of those that went up elsewhere while this window was hidden: SDL would miss their next press.
void ReleaseButtons(uint32_t inWindow);
} // namespace X11Input
