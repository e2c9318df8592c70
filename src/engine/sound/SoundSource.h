#pragma once
#include "engine/Component.h"
#include "engine/sound/Voice.h"

/// Plays one clip at a time, wherever its object stands. It keeps its own time, so that a game without a
/// sound device or without a window behaves the same.
class SoundSource : public Component {
public:
    const Asset<AudioClip>& Clip() const { return _clip; }
    /// Another clip ends what plays.
    void SetClip(Asset<AudioClip> inClip);

    float Volume() const { return _volume; }
    /// 0 to 1.
    void SetVolume(float inVolume) { _volume = std::clamp(inVolume, 0.0f, 1.0f); }
    float Pitch() const { return _pitch; }
    /// -3 to 3: 2 is an octave higher and twice as fast, 0 stands still. Backwards nothing is heard.
    void SetPitch(float inPitch) { _pitch = std::clamp(inPitch, -3.0f, 3.0f); }
    float Pan() const { return _pan; }
    /// -1 is left, 1 is right.
    void SetPan(float inPan) { _pan = std::clamp(inPan, -1.0f, 1.0f); }
    void SetLoop(bool inIsLoop) { _isLoop = inIsLoop; }
    /// A muted sound goes on unheard.
    void SetMute(bool inIsMute) { _isMute = inIsMute; }

    /// Goes on where it was paused, else starts from the beginning, after a delay in samples at 44.1 kHz.
    /// Without a clip nothing happens.
    void Play(uint64_t inDelay = 0);
    void Pause();
    void Stop();
    /// False when paused or ended.
    bool IsPlaying() const { return _state == EState::PLAYING; }
    /// Seconds from the beginning of the clip; less than 0 in the delay.
    double Time() const { return _time; }

    void Fields(FieldList& f) override
    {
        f("clip", _clip)("volume", _volume)("pitch", _pitch)("pan", _pan)("loop", _isLoop)("mute", _isMute);
    }

protected:
    void OnCreate() override;
    void OnHide() override { Stop(); }

private:
    bool HasForerunner() const;
    void OnFrame();
    void Pass(double inSeconds);
    void Speak();

    Asset<AudioClip> _clip;
    float _volume = 1, _pitch = 1, _pan = 0;
    bool _isLoop = false, _isMute = false;

    enum class EState { STOPPED, PAUSED, PLAYING } _state = EState::STOPPED;
    double _time = 0;
    /// It began in the same moment as another source with this clip, and hardly adds to that one.
    bool _isEcho = false;
    /// The real time of the last frame.
    double _seenAt = 0;
    /// None while nobody can hear it. Outlasts the end, for what still sounds on its way out.
    std::unique_ptr<Voice> _voice;
};
