#include "engine/sound/Voice.h"
#include "engine/sound/Mixer.h"
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

Voice::Voice(SoundStream inStream) : _stream(std::move(inStream))
{
    Settle();
}

void Voice::Settle()
{
    _device = Mixer::DeviceNumber();
    _source = 0;
    _free.clear();
    if (_device == 0)
        return;
    alGetError();
    alGenSources(1, &_source);
    alGenBuffers(PIECES, _pieces.data());
    // The device may have no room for one more.
    if (alGetError() != AL_NO_ERROR)
        _source = 0;
    // Left and right as they are, not as two speakers in a room, which makes both louder.
    alSourcei(_source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
    _free.assign(_pieces.begin(), _pieces.end());
}

Voice::~Voice()
{
    // At the end of the program the mixer may go first.
    if (!alcGetCurrentContext() || _device != Mixer::DeviceNumber())
        return;
    if (_source)
        alDeleteSources(1, &_source);
    alDeleteBuffers(PIECES, _pieces.data());
}

void Voice::Speak(const Manner& inManner)
{
    if (_device != Mixer::DeviceNumber()) {
        // What plays once comes too late if it had to wait for a device. All else goes on.
        _isAtEnd |= _device == 0 && !inManner.isLoop;
        Settle();
    }
    if (!_source)
        return;
    ALint done = 0, state = 0;
    alGetSourcei(_source, AL_BUFFERS_PROCESSED, &done);
    for (; done > 0; --done)
        alSourceUnqueueBuffers(_source, 1, &_free.emplace_back());
    // Two pieces a frame are soon far ahead, and cost no frame much. But a tune often begins right before the
    // longest frame of its scene.
    const size_t count = inManner.isLoop && _free.size() == PIECES ? PIECES / 2 : 2;
    for (size_t i = 0; i < count && !_free.empty() && !_isAtEnd; ++i)
        AddPiece(inManner);

    alSourcef(_source, AL_GAIN, inManner.volume);
    alSourcef(_source, AL_PITCH, std::max(inManner.pitch, 0.01f));
    alGetSourcei(_source, AL_SOURCE_STATE, &state);
    const bool isSilent = inManner.isPaused || inManner.pitch <= 0 || _free.size() == PIECES;
    if (isSilent && state == AL_PLAYING)
        alSourcePause(_source);
    else if (!isSilent && state != AL_PLAYING)
        alSourcePlay(_source);
}

void Voice::AddPiece(const Manner& inManner)
{
    static std::vector<int16_t> samples;
    samples.resize(size_t(_stream.Rate() * PIECE) * 2);
    const size_t count = _stream.Read(samples, inManner.isLoop, inManner.pan);
    _isAtEnd = count < samples.size();
    if (count == 0)
        return;
    alBufferData(_free.back(), AL_FORMAT_STEREO16, samples.data(), ALsizei(count * sizeof(int16_t)),
                 _stream.Rate());
    alSourceQueueBuffers(_source, 1, &_free.back());
    _free.pop_back();
}
