#include "engine/sound/SoundSource.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"

COMPONENT(SoundSource);

void SoundSource::OnCreate()
{
    // This phase comes in the background as well, where music plays on.
    FrameLoop::Phase(FrameLoop::INPUT).Add(this, &SoundSource::OnFrame);
}

void SoundSource::SetClip(Asset<AudioClip> inClip)
{
    if (inClip != _clip)
        Stop();
    _clip = std::move(inClip);
}

void SoundSource::Play(uint64_t inDelay)
{
    if (!_clip)
        return;
    if (_state != EState::PAUSED) {
        constexpr double SAMPLES = 44100;
        _time = -double(inDelay) / SAMPLES;
        _voice =
            Clock::FixedDelta() > 0 ? nullptr : std::make_unique<Voice>(SoundStream(_clip, -_time * _pitch));
    }
    _state = EState::PLAYING;
    _seenAt = Clock::Real();
    Speak();
}

void SoundSource::Pause()
{
    if (!IsPlaying())
        return;
    _state = EState::PAUSED;
    Speak();
}

void SoundSource::Stop()
{
    _state = EState::STOPPED;
    _time = 0;
    _voice = nullptr;
}

void SoundSource::OnFrame()
{
    const double seenAt = std::exchange(_seenAt, Clock::Real());
    if (IsPlaying())
        Pass(Clock::FixedDelta() > 0 ? Clock::FixedDelta() : _seenAt - seenAt);
    Speak();
}

void SoundSource::Pass(double inSeconds)
{
    // The delay takes as long at every pitch.
    const double delay = std::clamp(-_time, 0.0, inSeconds);
    _time += delay + (inSeconds - delay) * _pitch;
    const double length = _clip->Seconds();
    const bool isBeforeStart = _time < 0 && delay < inSeconds;
    if (_time < length && !isBeforeStart)
        return;
    if (_isLoop && length > 0)
        _time -= std::floor(_time / length) * length;
    else
        _state = EState::STOPPED;
}

void SoundSource::Speak()
{
    if (_voice)
        _voice->Speak({_isMute ? 0 : _volume, _pitch, _pan, _isLoop, _state == EState::PAUSED});
}
