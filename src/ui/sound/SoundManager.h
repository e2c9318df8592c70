#pragma once
#include "ui/sound/MrvSoundManager.h"

/// The sounds of the game. Which there are is said by the table that the server names, and by that of the
/// package as long as it names none; downloaded clips come from its bundles.
class SoundManager : public MrvSoundManager {
public:
    static SoundManager& Instance();

    /// Begins anew with the table, which is downloaded once. Calls back with false when there is none to be
    /// had.
    void Reset(Callback<bool> inCallback);

    /// Where the table comes from, and where it is kept.
    std::string DataUrl() const;
    std::string FilePath() const;

protected:
    void OnShow() override;

private:
    Routine Co_Load(Callback<bool> inCallback);
    std::string GetFullUrl(std::string_view inUrl) const override;
    void LoadClip(Callback<const Asset<AudioClip>&> inCallback, const std::string& inBundle,
                  std::string_view inClip, bool inIsSync) override;
};

/// Plays a sound that scenes name, "clip@group", when one of their events says so.
class SoundPlayer : public Component {
public:
    void Play(std::string_view inClipAtGroup) { SoundManager::Instance().PlayWithClipAtGroup(inClipAtGroup); }
    void Methods(MethodList& m) override { m("Play", &SoundPlayer::Play); }
};
