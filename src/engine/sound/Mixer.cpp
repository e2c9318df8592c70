#define AL_ALEXT_PROTOTYPES
#include "engine/sound/Mixer.h"
#include "base/Log.h"
#include "engine/Clock.h"
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <fcntl.h>
#include <unistd.h>

namespace {
/// While it lives, nothing is heard on the error output: there the libraries below tell at length what a
/// machine lacks.
class QuietOutput {
public:
    QuietOutput()
    {
        const int nowhere = open("/dev/null", O_WRONLY);
        dup2(nowhere, STDERR_FILENO);
        close(nowhere);
    }
    ~QuietOutput()
    {
        dup2(_output, STDERR_FILENO);
        close(_output);
    }
    QuietOutput(const QuietOutput&) = delete;

private:
    const int _output = dup(STDERR_FILENO);
};

class Device {
public:
    explicit Device(bool inIsRecording) : isRecording(inIsRecording)
    {
        const QuietOutput quiet;
        handle = isRecording ? alcLoopbackOpenDeviceSOFT(nullptr) : alcOpenDevice(nullptr);
        if (handle && (_context = alcCreateContext(handle, isRecording ? RECORDING : SPEAKERS)))
            alcMakeContextCurrent(_context);
    }
    ~Device()
    {
        alcMakeContextCurrent(nullptr);
        if (_context)
            alcDestroyContext(_context);
        if (handle)
            alcCloseDevice(handle);
    }
    Device(const Device&) = delete;
    /// False also after its plug was pulled.
    bool IsThere() const
    {
        ALCint isConnected = ALC_FALSE;
        if (_context)
            alcGetIntegerv(handle, ALC_CONNECTED, 1, &isConnected);
        return isConnected;
    }

    const bool isRecording;
    const int number = ++COUNT;
    ALCdevice* handle;

private:
    // The limiter keeps the sum of the sounds from clipping. Where the system mixes that with those of other
    // programs, there is no limiter unless it is asked for.
    static constexpr ALCint RECORDING[] = {ALC_FREQUENCY,
                                           Mixer::Recording::RATE,
                                           ALC_FORMAT_CHANNELS_SOFT,
                                           ALC_STEREO_SOFT,
                                           ALC_FORMAT_TYPE_SOFT,
                                           ALC_SHORT_SOFT,
                                           ALC_OUTPUT_LIMITER_SOFT,
                                           ALC_TRUE,
                                           0};
    /// Only the limiter: speakers have a rate and a format of their own.
    static constexpr const ALCint* SPEAKERS = RECORDING + 6;

    static inline int COUNT = 0;

    ALCcontext* _context = nullptr;
};
std::unique_ptr<Device> DEVICE;
bool IS_RESTING = false;

bool IsThere()
{
    return DEVICE && DEVICE->IsThere();
}

void Open(bool inIsRecording)
{
    // The old one would take the new one's context along.
    DEVICE = nullptr;
    DEVICE = std::make_unique<Device>(inIsRecording);
}
} // namespace

int Mixer::DeviceNumber()
{
    constexpr double PAUSE = 2;
    static double triedAt = -PAUSE;
    if (!IsThere() && !IS_RESTING && Clock::Real() > triedAt + PAUSE) {
        Open(false);
        if (triedAt < 0 && !IsThere())
            Log::Warning("There is no sound device; the game plays in silence.");
        triedAt = Clock::Real();
    }
    return IsThere() ? DEVICE->number : 0;
}

void Mixer::SetResting(bool inIsResting)
{
    IS_RESTING = inIsResting;
    if (IsThere())
        (inIsResting ? alcDevicePauseSOFT : alcDeviceResumeSOFT)(DEVICE->handle);
}

bool Mixer::IsHeard()
{
    return Clock::FixedDelta() == 0 || (DEVICE && DEVICE->isRecording);
}

Mixer::Recording::Recording()
{
    Open(true);
}

Mixer::Recording::~Recording()
{
    DEVICE = nullptr;
}

std::vector<int16_t> Mixer::Recording::Hear(double inSeconds)
{
    std::vector<int16_t> samples(size_t(std::round(inSeconds * RATE)) * 2);
    alcRenderSamplesSOFT(DEVICE->handle, samples.data(), ALCsizei(samples.size() / 2));
    return samples;
}
