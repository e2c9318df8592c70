#pragma once
#include "base/Common.h"

/// Where all voices come together. Their sum never clips: where it would, all of it is softer for a moment.
namespace Mixer {
/// Of the sound device, which is opened for the first sound, and another one when it is unplugged, but none
/// in a rest. 0 while there is none; a machine that begins without gets one log line.
int DeviceNumber();
/// All stand still, and the device needs no power.
void SetResting(bool inIsResting);
/// Whether anybody can hear a voice: speakers follow only the real time.
bool IsHeard();

/// While it lives, everything is heard by it alone, in the time of its owner. To be begun before any sound.
class Recording {
public:
    static constexpr int RATE = 44100;

    Recording();
    ~Recording();
    Recording(const Recording&) = delete;

    /// What comes next, as frames of a sample for the left and one for the right.
    std::vector<int16_t> Hear(double inSeconds);
};
} // namespace Mixer
