#include "engine/sound/SoundSource.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/sound/Mixer.h"

COMPONENT(SoundSource);

void SoundSource::OnCreate()
{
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
        _isEcho = HasForerunner();
        if (!_isEcho)
            _clip->_forerunner = this;
        _voice = Mixer::IsHeard() ? std::make_unique<Voice>(SoundStream(_clip, -_time * _pitch)) : nullptr;
    }
    _state = EState::PLAYING;
    _seenAt = Clock::Real();
    Speak();
}

// To the ear, a clip that begins twice in one moment is one sound. But eight crates that burst together would
// add up to a bang.
bool SoundSource::HasForerunner() const
{
    constexpr double MOMENT = 0.05;
    const SoundSource* other = _clip->_forerunner.Get();
    return other && other != this && other->IsPlaying() && other->_clip == _clip &&
           std::abs(other->_time - _time) < MOMENT;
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
    constexpr float ECHO = 0.05f;
    const float volume = _isMute ? 0 : _isEcho ? _volume * ECHO : _volume;
    if (_voice)
        _voice->Speak({volume, _pitch, _pan, _isLoop, _state == EState::PAUSED});
}
