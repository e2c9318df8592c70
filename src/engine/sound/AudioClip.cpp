#include "engine/sound/AudioClip.h"
#include "base/Log.h"
#include "engine/files/BundledType.h"
#include "engine/files/Package.h"

namespace {
// In seconds. Longer clips are decoded as they play.
constexpr double LONGEST_KEPT = 5;

const BundledType CLIPS(".ogg", [](const BundledFile& inFile) {
    return AudioClip::FromBytes(std::string(inFile.bytes), inFile.place);
});
} // namespace

Asset<AudioClip> AudioClip::Load(std::string_view inPath)
{
    static auto* clips = new AssetShelf<AudioClip>;
    return clips->Get(inPath, [&]() -> Asset<AudioClip> {
        auto bytes = Package::Read(inPath, ".ogg");
        if (!bytes) {
            Log::Warning(Text::Format("there is no sound '{0}'", inPath));
            return nullptr;
        }
        auto clip = FromBytes(std::move(*bytes), Package::PlaceOf(inPath, ".ogg"));
        if (clip)
            clip->_path = inPath;
        return clip;
    });
}

Asset<AudioClip> AudioClip::FromBytes(std::string inBytes, std::string_view inSource)
{
    auto clip = Asset<AudioClip>::Make();
    clip->_path = inSource;
    clip->_bytes = std::move(inBytes);
    const SoundDecoder reader(clip->_bytes);
    if (!reader.Error().empty()) {
        Log::Error(Text::Format("{0}: {1}", inSource, reader.Error()));
        return nullptr;
    }
    clip->_frames = reader.Frames();
    clip->_rate = reader.Rate();
    return clip;
}

// ---- Stream

SoundStream::SoundStream(Asset<AudioClip> inClip, double inSilence)
    : _clip(std::move(inClip)), _silence(size_t(std::round(inSilence * _clip->_rate)) * 2)
{
}

size_t SoundStream::Read(std::span<int16_t> outSamples, bool inIsLoop, float inPan)
{
    size_t count = std::min(_silence, outSamples.size());
    std::fill_n(outSamples.begin(), count, int16_t(0));
    _silence -= count;
    const size_t silent = count;
    while (count < outSamples.size()) {
        const size_t more = ReadClip(outSamples.subspan(count));
        count += more;
        // A clip that is damaged from its start on has nothing to begin again with.
        const bool isAtEnd = count < outSamples.size();
        if (isAtEnd && (!inIsLoop || (more == 0 && _place == 0)))
            break;
        if (isAtEnd)
            _place = 0;
    }
    const float sides[] = {std::min(1 - inPan, 1.0f), std::min(1 + inPan, 1.0f)};
    if (inPan != 0)
        for (size_t i = silent; i < count; ++i)
            outSamples[i] = int16_t(outSamples[i] * sides[i % 2]);
    return count;
}

size_t SoundStream::ReadClip(std::span<int16_t> outSamples)
{
    size_t count = 0;
    if (_clip->Seconds() <= LONGEST_KEPT) {
        const auto known = _clip->Samples(_place + outSamples.size());
        count = std::min(outSamples.size(), known.size() - _place);
        std::copy_n(known.begin() + _place, count, outSamples.begin());
    } else {
        if (_place == 0)
            _decoder = std::make_unique<SoundDecoder>(_clip->_bytes);
        count = _decoder->Read(outSamples);
    }
    _place += count;
    return count;
}

// Decoded a little ahead of whoever hears it first, so that no frame pays for a whole sound.
std::span<const int16_t> AudioClip::Samples(size_t inCount)
{
    const size_t known = _samples.size(), wanted = std::min(inCount, size_t(_frames) * 2);
    if (wanted <= known)
        return _samples;
    if (!_decoder)
        _decoder = std::make_unique<SoundDecoder>(_bytes);
    _samples.resize(wanted);
    _samples.resize(known + _decoder->Read(std::span(_samples).subspan(known)));
    // A damaged file ends before its time.
    if (_samples.size() < wanted)
        _frames = int64_t(_samples.size() / 2);
    if (_samples.size() == size_t(_frames) * 2)
        _decoder = nullptr;
    return _samples;
}
