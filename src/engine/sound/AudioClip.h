#pragma once
#include "engine/Asset.h"
#include "engine/sound/SoundDecoder.h"

class SoundSource;

/// A sound or a tune.
class AudioClip {
public:
    /// An Ogg file of the package. None, with one log line, when it is missing or broken.
    static Asset<AudioClip> Load(std::string_view inPath);
    /// The same from memory; inSource names the bytes in the log.
    static Asset<AudioClip> FromBytes(std::string inBytes, std::string_view inSource);

    const std::string& Path() const { return _path; }
    double Seconds() const { return double(_frames) / _rate; }
    /// Frames a second, each a sample for the left and one for the right.
    int Rate() const { return _rate; }

private:
    friend class SoundStream;
    friend class SoundSource;
    /// All samples of a short clip up to inCount, and perhaps more.
    std::span<const int16_t> Samples(size_t inCount);

    std::string _path, _bytes;
    int64_t _frames = 0;
    int _rate = 0;
    std::vector<int16_t> _samples;
    std::unique_ptr<SoundDecoder> _decoder;
    /// The source that played this clip last. Who joins it within the same moment doesn't take its place.
    Ref<SoundSource> _forerunner;
};

/// What is heard of a clip, piece by piece: silence while it waits, then the clip, once or round and round
/// without a gap.
class SoundStream {
public:
    explicit SoundStream(Asset<AudioClip> inClip, double inSilence = 0);

    int Rate() const { return _clip->Rate(); }
    /// Fills the list with frames, and gives the number of samples: fewer than it holds at the end. inPan is
    /// -1 on the left and 1 on the right.
    size_t Read(std::span<int16_t> outSamples, bool inIsLoop, float inPan);

private:
    size_t ReadClip(std::span<int16_t> outSamples);

    Asset<AudioClip> _clip;
    /// In samples.
    size_t _silence, _place = 0;
    /// Of long clips.
    std::unique_ptr<SoundDecoder> _decoder;
};
