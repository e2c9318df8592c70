#pragma once
#include "base/Fields.h"
#include "engine/sound/AudioClip.h"
#include <map>

/// What happens when a clip is asked for that still plays: nothing, it begins again, or it is heard twice.
enum class ESoundMethod { UNIQUE, OVERWRITE, OVERLAY };

/// How all sounds, a group of them or a single clip are played: as the table says, until somebody changes it.
class SoundOption {
public:
    SoundOption() = default;
    /// What the table doesn't say is as inInherited has it now: the options of all sounds, or of the clip's
    /// group.
    SoundOption(const Json& inTable, std::string_view inId, const SoundOption& inInherited);

    /// Takes back all changes.
    void SetDefault() { _now = _default; }

    const std::string& Id() const { return _id; }
    ESoundMethod Method() const { return _now.method; }
    void SetMethod(ESoundMethod inMethod) { _now.method = inMethod; }
    /// 0 to 1.
    float Volume() const { return _now.volume; }
    void SetVolume(float inVolume) { _now.volume = std::clamp(inVolume, 0.f, 1.f); }
    /// -1, left, to 1, right.
    float Pan() const { return _now.pan; }
    void SetPan(float inPan) { _now.pan = std::clamp(inPan, -1.f, 1.f); }
    /// -3 to 3; 1 is as recorded.
    float Pitch() const { return _now.pitch; }
    void SetPitch(float inPitch) { _now.pitch = std::clamp(inPitch, -3.f, 3.f); }
    bool IsLoop() const { return _now.isLoop; }
    void SetLoop(bool inIsLoop) { _now.isLoop = inIsLoop; }

private:
    struct Values {
        ESoundMethod method = ESoundMethod::UNIQUE;
        float volume = 1, pan = 0, pitch = 1;
        bool isLoop = false;
    };
    std::string _id;
    Values _now, _default;
};

class SoundClip : public SoundOption {
public:
    SoundClip(const Json& inTable, std::string_view inId, const SoundOption& inGroup)
        : SoundOption(inTable, inId, inGroup), directory(inTable["dir"].Text()), groupId(inGroup.Id())
    {
    }

    /// Where the table's maker keeps it; clips are found without it.
    std::string directory;
    std::string groupId;
    /// None until it is loaded.
    Asset<AudioClip> audioClip;
};

class SoundGroup : public SoundOption {
public:
    SoundGroup(const Json& inTable, std::string_view inId, const SoundOption& inMaster);

    /// The folder of the package that has its clips, or else the bundle that they are downloaded with.
    std::string localDirPath, url;
    /// Whether its downloaded clips are wanted at once.
    bool sync;
    bool local;
    std::map<std::string, SoundClip, std::less<>> clipDic;
};
