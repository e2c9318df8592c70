#include "ui/sound/MrvSoundManager.h"
#include "base/Log.h"
#include "engine/SceneObject.h"
#include "engine/files/Disk.h"
#include "engine/sound/Mixer.h"
#include "foundation/GameServices.h"
#include "foundation/settings/GameConfig.h"

namespace {
constexpr std::string_view MUSIC = "bgm";
/// What the switch of the effects silences.
constexpr std::string_view EFFECTS[] = {"sfx_ui", "sfx_ingame", "no_group"};

/// The clip and its group; none when the text names none or several.
std::optional<std::pair<std::string, std::string>> SplitClipAtGroup(std::string_view inText)
{
    if (inText.empty())
        Log::Warning("Clip and Group is null.");
    const auto parts = Text::Split(inText, '@');
    if (inText.empty() || parts.size() > 2)
        return std::nullopt;
    return std::pair(parts[0], parts.size() == 2 ? parts[1] : "no_group");
}
} // namespace

// ---- The table

void MrvSoundManager::Initialize(int inChannelCount)
{
    Clear();
    _channelCount = inChannelCount;
    LoadOptionData();
}

void MrvSoundManager::Clear()
{
    StopAllRoutines();
    for (Channel& channel : _channels)
        channel.speaker->Destroy();
    _channels.clear();
    _groupDic.clear();
    _masterOptions.SetDefault();
}

void MrvSoundManager::Load(Callback<> inCallback, const Json& inTable)
{
    while (int(_channels.size()) < _channelCount) {
        _channels.push_back({AddComponent<SoundSource>()});
        _channels.back().speaker->SetMute(_isMute);
    }
    for (const auto& [id, table] : inTable["group_set"].Members()) {
        const auto [group, isFresh] = _groupDic.try_emplace(id, table, id, _masterOptions);
        if (!isFresh)
            Log::Error(Text::Format("[SOUND_MANAGER] 같은 ID({0})의 그룹이 존재합니다.", id));
        else
            LoadClips(group->second);
    }
    TurnBGMOn(IsBGMOn());
    TurnSfxOn(IsSFXOn());
    inCallback();
}

void MrvSoundManager::LoadClips(SoundGroup& inGroup)
{
    for (auto& [id, clip] : inGroup.clipDic) {
        if (inGroup.local) {
            clip.audioClip = AudioClip::Load(inGroup.localDirPath + "/" + id);
            continue;
        }
        const auto keep = [this, id = id, group = inGroup.Id()](const Asset<AudioClip>& inAudio) {
            if (SoundClip* known = GetSoundClip(id, group))
                known->audioClip = inAudio;
        };
        LoadClip({this, keep}, GetFullUrl(inGroup.url), id, inGroup.sync);
    }
}

SoundGroup* MrvSoundManager::GetSoundGroup(std::string_view inGroup)
{
    const auto group = _groupDic.find(inGroup);
    return group == _groupDic.end() ? nullptr : &group->second;
}

SoundClip* MrvSoundManager::GetSoundClip(std::string_view inClip, std::string_view inGroup)
{
    SoundGroup* group = GetSoundGroup(inGroup);
    if (!group)
        return nullptr;
    const auto clip = group->clipDic.find(inClip);
    return clip == group->clipDic.end() ? nullptr : &clip->second;
}

// ---- Playing

Ref<SoundSource> MrvSoundManager::Play(std::string_view inClip, std::string_view inGroup, uint64_t inDelay)
{
    if (GameConfig::INGAME_MAP_EDITOR)
        return nullptr;
    const SoundClip* clip = GetSoundClip(inClip, inGroup);
    if (!clip) {
        Log::Warning(Text::Format("Cannot find soundclip [{0}] of group [{1}]", inClip, inGroup));
        return nullptr;
    }
    for (const Channel& channel : _channels) {
        if (channel.clip != clip || !channel.speaker->IsPlaying())
            continue;
        if (clip->Method() == ESoundMethod::UNIQUE)
            return nullptr;
        if (clip->Method() == ESoundMethod::OVERWRITE)
            channel.speaker->Stop();
    }
    const auto free =
        std::ranges::find_if(_channels, [](const Channel& each) { return !each.speaker->IsPlaying(); });
    if (free == _channels.end())
        return nullptr;
    free->clip = clip;
    free->speaker->SetClip(clip->audioClip);
    Mix(*free);
    constexpr double SAMPLES = 44.1;
    free->speaker->Play(uint64_t(double(inDelay) * SAMPLES));
    return free->speaker;
}

Ref<SoundSource> MrvSoundManager::PlayWithClipAtGroup(std::string_view inClipAtGroup, uint64_t inDelay)
{
    const auto names = SplitClipAtGroup(inClipAtGroup);
    return names ? Play(names->first, names->second, inDelay) : nullptr;
}

void MrvSoundManager::OnUpdate()
{
    if (std::exchange(_isDirty, false))
        for (const Channel& channel : _channels)
            if (channel.clip)
                Mix(channel);
}

void MrvSoundManager::Mix(const Channel& inChannel)
{
    const SoundClip& clip = *inChannel.clip;
    SoundSource& speaker = *inChannel.speaker;
    speaker.SetVolume(_masterOptions.Volume() * GetSoundGroup(clip.groupId)->Volume() * clip.Volume());
    speaker.SetPan(clip.Pan());
    speaker.SetPitch(clip.Pitch());
    speaker.SetLoop(clip.IsLoop());
}

// ---- Stopping and pausing

void MrvSoundManager::Channel::Stop()
{
    speaker->SetClip(nullptr);
    clip = nullptr;
    isPaused = false;
}

void MrvSoundManager::Channel::Pause()
{
    if (!speaker->IsPlaying())
        return;
    speaker->Pause();
    isPaused = true;
}

void MrvSoundManager::Channel::Resume()
{
    if (std::exchange(isPaused, false))
        speaker->Play();
}

void MrvSoundManager::For(void (Channel::*inChange)(), Name inGroup, Name inClip)
{
    for (Channel& channel : _channels)
        if (channel.clip && (!inGroup || channel.clip->groupId == *inGroup) &&
            (!inClip || channel.clip->Id() == *inClip))
            (channel.*inChange)();
}

void MrvSoundManager::StopClipAtGroup(std::string_view inClipAtGroup)
{
    if (const auto names = SplitClipAtGroup(inClipAtGroup))
        StopClip(names->first, names->second);
}

// ---- Volumes

void MrvSoundManager::SetMasterVolume(float inVolume)
{
    _masterOptions.SetVolume(inVolume);
    _isDirty = true;
}

void MrvSoundManager::SetGroupVolume(float inVolume, std::string_view inGroup)
{
    if (SoundGroup* group = GetSoundGroup(inGroup))
        group->SetVolume(inVolume);
    _isDirty = true;
}

void MrvSoundManager::SetClipVolume(float inVolume, std::string_view inClip, std::string_view inGroup)
{
    if (SoundClip* clip = GetSoundClip(inClip, inGroup))
        clip->SetVolume(inVolume);
    _isDirty = true;
}

void MrvSoundManager::SetDefaultGroup(std::string_view inGroup)
{
    if (SoundGroup* group = GetSoundGroup(inGroup))
        group->SetDefault();
    _isDirty = true;
}

void MrvSoundManager::SetDefaultClip(std::string_view inClip, std::string_view inGroup)
{
    if (SoundClip* clip = GetSoundClip(inClip, inGroup))
        clip->SetDefault();
}

void MrvSoundManager::SetMute(bool inIsMute)
{
    _isMute = inIsMute;
    for (const Channel& channel : _channels)
        channel.speaker->SetMute(inIsMute);
}

void MrvSoundManager::OnFocus(bool inHasFocus)
{
    SetMute(!inHasFocus);
    Mixer::SetResting(!inHasFocus);
}

// ---- The player's switches

void MrvSoundManager::TurnBGMOn(bool inIsOn)
{
    SetOptionData(PREFS_BGM, int(inIsOn));
    SetGroupVolume(inIsOn, MUSIC);
}

void MrvSoundManager::TurnSfxOn(bool inIsOn)
{
    SetOptionData(PREFS_EFFECT, int(inIsOn));
    for (const std::string_view group : EFFECTS)
        SetGroupVolume(inIsOn, group);
    RefreshKakakoSoundSetting();
}

void MrvSoundManager::RefreshKakakoSoundSetting()
{
    Services.MuteMovieSound(!IsSFXOn());
}

std::string MrvSoundManager::optionDataPath()
{
    return Disk::CacheFolder() + "/S1401176078.dat";
}

// A damaged file counts as none.
void MrvSoundManager::LoadOptionData()
{
    const auto bytes = Disk::Read(optionDataPath());
    _data = bytes ? Json::FromBinary(*bytes, optionDataPath()) : Json();
}

void MrvSoundManager::SaveOptionData() const
{
    if (!Disk::Write(optionDataPath(), _data.ToBinary()))
        Log::Error("the sound options can't be written to " + optionDataPath());
}
