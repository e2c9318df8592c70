#pragma once
#include "ui/sound/SoundManager.h"

namespace StageSound {
/// A sound of the board.
inline void Play(std::string_view inClip)
{
    SoundManager::Instance().Play(inClip, "sfx_ui");
}
} // namespace StageSound
