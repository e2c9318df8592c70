#pragma once
#include "base/Common.h"

struct sf_private_tag;

/// Decodes a sound file that lies in memory, which has to stay there. A frame is a sample for the left and
/// one for the right; a single track is heard on both.
class SoundDecoder {
public:
    explicit SoundDecoder(const std::string& inBytes);
    ~SoundDecoder();
    SoundDecoder(const SoundDecoder&) = delete;

    /// "" when the bytes can be read.
    const std::string& Error() const { return _error; }
    int64_t Frames() const { return _frames; }
    /// Frames a second.
    int Rate() const { return _rate; }

    /// Fills the list with frames, and gives the number of samples: fewer than it holds at the end.
    size_t Read(std::span<int16_t> outSamples);

private:
    const std::string& _bytes;
    int64_t _place = 0;
    sf_private_tag* _file;
    std::string _error;
    int64_t _frames = 0;
    int _rate = 0, _tracks = 0;
};
