#include "engine/sound/SoundDecoder.h"
#include <sndfile.h>

SoundDecoder::SoundDecoder(const std::string& inBytes) : _bytes(inBytes)
{
    static SF_VIRTUAL_IO memory = {
        [](void* r) { return sf_count_t(static_cast<SoundDecoder*>(r)->_bytes.size()); },
        [](sf_count_t inOffset, int inFrom, void* r) {
            auto& reader = *static_cast<SoundDecoder*>(r);
            const int64_t from = inFrom == SEEK_SET   ? 0
                                 : inFrom == SEEK_CUR ? reader._place
                                                      : reader._bytes.size();
            return sf_count_t(reader._place = std::clamp<int64_t>(from + inOffset, 0, reader._bytes.size()));
        },
        [](void* outBytes, sf_count_t inCount, void* r) {
            auto& reader = *static_cast<SoundDecoder*>(r);
            const auto count = reader._bytes.copy(static_cast<char*>(outBytes), inCount, reader._place);
            reader._place += count;
            return sf_count_t(count);
        },
        [](const void*, sf_count_t, void*) { return sf_count_t(0); },
        [](void* r) { return sf_count_t(static_cast<SoundDecoder*>(r)->_place); },
    };
    SF_INFO info{};
    _file = sf_open_virtual(&memory, SFM_READ, &info, this);
    if (!_file)
        _error = sf_strerror(nullptr);
    else if (info.channels < 1 || info.channels > 2 || info.frames <= 0)
        _error = "neither one track nor two, or no sound at all";
    _frames = info.frames;
    _rate = info.samplerate;
    _tracks = info.channels;
}

SoundDecoder::~SoundDecoder()
{
    sf_close(_file);
}

size_t SoundDecoder::Read(std::span<int16_t> outSamples)
{
    const size_t frames = outSamples.size() / 2;
    if (_tracks == 2)
        return size_t(sf_readf_short(_file, outSamples.data(), frames)) * 2;
    // The single track is read into the second half and spread from there.
    const int16_t* single = outSamples.data() + frames;
    const size_t count = size_t(sf_readf_short(_file, outSamples.data() + frames, frames));
    for (size_t i = 0; i < count; ++i) {
        const int16_t sample = single[i];
        outSamples[2 * i] = outSamples[2 * i + 1] = sample;
    }
    return count * 2;
}
