#pragma once
#include "ui/sound/SoundManager.h"

/// A sound as scripts name it: "Char_Tundo_Bo@sfx_ui".
struct SoundData {
    /// Any other text names none.
    explicit SoundData(std::string_view inClipAtGroup = {})
    {
        if (const auto parts = Text::Split(inClipAtGroup, '@'); parts.size() == 2)
            clipName = parts[0], groupName = parts[1];
    }
    /// The delay is milliseconds.
    void Play(uint64_t inDelay = 0) const
    {
        if (!clipName.empty())
            SoundManager::Instance().Play(clipName, groupName, inDelay);
    }
    void Stop() const { SoundManager::Instance().StopClip(clipName, groupName); }
    std::string ToString() const { return clipName + "@" + groupName; }

    std::string clipName, groupName;
};
