#pragma once
#include "engine/sound/SoundSource.h"

/// Plays the sounds of the game by the names of a clip and its group. So far it has no table of sounds, and
/// so no groups, volumes and switches: every clip of the folder "Sounds" is played once.
class SoundManager : public Component {
public:
    static SoundManager& Instance();

    /// The source that plays it; none when there is no such sound.
    Ref<SoundSource> Play(std::string_view inClip, std::string_view inGroup, uint64_t inMilliseconds = 0);
    /// "UI_PopOpen_01@sfx_ui"
    Ref<SoundSource> PlayWithClipAtGroup(std::string_view inClipAtGroup, uint64_t inMilliseconds = 0);
};
