// Time, and what is heard.
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "story/script/BaseScriptEventData.h"
#include "story/script/SoundData.h"
#include "worldmap/map/WorldMapUserFlagDataManager.h"

namespace {
uint64_t MillisecondsOf(const EventParameters& p)
{
    return uint64_t(std::clamp(p.Convert("Delay", 0.f) * 1000, 0.f, 1e9f));
}

class ChangeBGM : public BaseScriptEventData {
    void Parse(const EventParameters& p) override
    {
        SoundName = p.Convert("SoundName");
        _delay = MillisecondsOf(p);
    }
    void Play() override
    {
        Skip();
        SoundManager::Instance().PlayWithClipAtGroup(SoundName, _delay);
    }
    void Skip() override
    {
        auto& town = WorldMapUserFlagDataManager::Instance();
        SoundManager::Instance().StopClipAtGroup(town.WorldMapBGMClipAtGroup());
        town.SetBGM(SoundName);
        OnComplete();
    }
    void Replay(MissionOutcome&) const override { WorldMapUserFlagDataManager::Instance().SetBGM(SoundName); }

    std::string SoundName;
    uint64_t _delay = 0;
};

class PlaySound : public BaseScriptEventData {
    void Parse(const EventParameters& p) override
    {
        _sound = p.Convert("SoundName", SoundData());
        _delay = MillisecondsOf(p);
    }
    void Play() override
    {
        _sound.Play(_delay);
        OnComplete();
    }

    SoundData _sound;
    uint64_t _delay = 0;
};

/// Counts by itself, also while its scene stands still, and from the frame after its start.
class DelayTime : public BaseScriptEventData {
    void Parse(const EventParameters& p) override { _delayTime = p.Convert("DelayTime", 0.f); }
    void Play() override
    {
        _startedIn = Clock::Frame();
        FrameLoop::Phase(FrameLoop::LATE_UPDATE).Add(this, &DelayTime::Count);
    }
    void Count()
    {
        if (Clock::Frame() != _startedIn && (_currentTime += Clock::Delta()) >= _delayTime)
            OnComplete();
    }
    void OnComplete() override
    {
        FrameLoop::Phase(FrameLoop::LATE_UPDATE).Remove(this, &DelayTime::Count);
        BaseScriptEventData::OnComplete();
    }

    float _delayTime = 0, _currentTime = 0;
    int64_t _startedIn = 0;
};

/// These two never become complete: a scene that comes to one has to be stopped.
class CheckPoint : public BaseScriptEventData {
    void Play() override {}
    void Skip() override {}
};
class PopupOpening : public CheckPoint {};

using Kind = ScriptEventKind;
constexpr Kind KINDS[] = {
    Kind::Of<ChangeBGM>("ChangeBGM", "SoundName Delay"), Kind::Of<PlaySound>("PlaySound", "SoundName Delay"),
    Kind::Of<DelayTime>("DelayTime", "DelayTime"),       Kind::Of<CheckPoint>("CheckPoint", ""),
    Kind::Of<PopupOpening>("PopupOpening", ""),
};
} // namespace

constinit const std::span<const ScriptEventKind> FLOW_KINDS = KINDS;
