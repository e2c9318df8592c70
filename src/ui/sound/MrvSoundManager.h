#pragma once
#include "engine/sound/SoundSource.h"
#include "ui/sound/SoundOption.h"

/// Plays sounds by the names of a clip and its group, as a table says, on a fixed number of channels; and
/// keeps the player's two switches. Where downloaded clips come from is said by a derived class.
///
/// Delays are milliseconds. "UI_PopOpen_01@sfx_ui" is a clip at a group, and "UI_PopOpen_01" one of
/// "no_group".
class MrvSoundManager : public Component {
public:
    static constexpr int CHANNEL_COUNT = 32;

    void Initialize(int inChannelCount);
    /// Adds the table's groups to those that are there. Calls back when all clips have been asked for.
    void Load(Callback<> inCallback, const Json& inTable);
    /// Forgets everything but the player's switches.
    void Clear();

    /// The source that plays it. None when there is no such clip, no free channel, or when it shall not be
    /// heard twice.
    Ref<SoundSource> Play(std::string_view inClip, std::string_view inGroup, uint64_t inDelay = 0);
    Ref<SoundSource> PlayWithClipAtGroup(std::string_view inClipAtGroup, uint64_t inDelay = 0);

    // For one clip, all of a group, or all there is. What was paused goes on where it was.
    void StopClip(std::string_view inClip, std::string_view inGroup) { For(&Channel::Stop, inGroup, inClip); }
    void StopClipAtGroup(std::string_view inClipAtGroup);
    void StopGroup(std::string_view inGroup) { For(&Channel::Stop, inGroup); }
    void StopAll() { For(&Channel::Stop); }
    void Pause(std::string_view inClip, std::string_view inGroup) { For(&Channel::Pause, inGroup, inClip); }
    void Pause(std::string_view inGroup) { For(&Channel::Pause, inGroup); }
    void PauseAll() { For(&Channel::Pause); }
    void Resume(std::string_view inClip, std::string_view inGroup) { For(&Channel::Resume, inGroup, inClip); }
    void Resume(std::string_view inGroup) { For(&Channel::Resume, inGroup); }
    void ResumeAll() { For(&Channel::Resume); }

    /// None when there is none. What is changed there is heard from the next play on; what is changed by the
    /// calls below, from the next frame on.
    SoundGroup* GetSoundGroup(std::string_view inGroup);
    SoundClip* GetSoundClip(std::string_view inClip, std::string_view inGroup);
    SoundOption& masterOptions() { return _masterOptions; }
    void SetMasterVolume(float inVolume);
    void SetGroupVolume(float inVolume, std::string_view inGroup);
    void SetClipVolume(float inVolume, std::string_view inClip, std::string_view inGroup);
    void SetDefaultGroup(std::string_view inGroup);
    void SetDefaultClip(std::string_view inClip, std::string_view inGroup);
    /// All sounds go on, but none is heard.
    void SetMute(bool inIsMute);

    // ---- The player's switches. What is off is played without volume.

    void TurnBGMOn(bool inIsOn);
    void TurnSfxOn(bool inIsOn);
    bool IsBGMOn() const { return GetOptionData(PREFS_BGM, 1) == 1; }
    bool IsSFXOn() const { return GetOptionData(PREFS_EFFECT, 1) == 1; }
    /// The films of the social platform are to be as silent as the game.
    void RefreshKakakoSoundSetting();

    /// Small values beside the switches, in the same file.
    template <class T> T GetOptionData(std::string_view inKey, T inDefault) const
    {
        return _data.Has(inKey) ? FromJson<T>(_data[inKey]) : inDefault;
    }
    template <class T> void SetOptionData(std::string_view inKey, const T& inValue)
    {
        _data.Set(inKey, ToJson(inValue));
        SaveOptionData();
    }
    static std::string optionDataPath();

protected:
    static constexpr std::string_view PREFS_BGM = "PREFS_BGM", PREFS_EFFECT = "PREFS_EFFECT";

    /// The address of the bundle that a group of downloaded sounds names.
    virtual std::string GetFullUrl(std::string_view inUrl) const = 0;
    /// Gives the callback a clip of the bundle, or none.
    virtual void LoadClip(Callback<const Asset<AudioClip>&> inCallback, const std::string& inBundle,
                          std::string_view inClip, bool inIsSync) = 0;

    void OnCreate() override { LoadOptionData(); }
    void OnUpdate() override;
    void OnFocus(bool inHasFocus) override;

private:
    struct Channel {
        Ref<SoundSource> speaker;
        /// What was last started here.
        const SoundClip* clip = nullptr;
        bool isPaused = false;

        void Stop();
        void Pause();
        void Resume();
    };
    /// None stands for all; "" is a name like any other.
    using Name = std::optional<std::string_view>;
    void For(void (Channel::*inChange)(), Name inGroup = {}, Name inClip = {});
    void LoadClips(SoundGroup& inGroup);
    void Mix(const Channel& inChannel);
    void LoadOptionData();
    void SaveOptionData() const;

    SoundOption _masterOptions;
    std::map<std::string, SoundGroup, std::less<>> _groupDic;
    std::vector<Channel> _channels;
    int _channelCount = 0;
    bool _isDirty = false, _isMute = false;
    Json _data;
};
