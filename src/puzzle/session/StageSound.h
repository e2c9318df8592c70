#pragma once
#include "base/Common.h"

namespace StageSound {
/// A sound of the board. A missing one is silence. Until the game has its sound manager, the clip is played
/// as it is.
void Play(std::string_view inClip);
} // namespace StageSound
