#include "engine/draw/Texture.h"
#include "base/Log.h"
#include "engine/Clock.h"
#include "engine/draw/Gpu.h"
#include "engine/files/BundledType.h"
#include "engine/files/Disk.h"
#include "engine/files/Package.h"
#include "engine/files/Worker.h"
#include <atomic>
#include <png.h>

namespace {
std::optional<Png::Picture> ReadPicture(std::string_view inBytes, bool inWithPixels,
                                        std::string_view inSource)
{
    const bool isJpeg = inBytes.starts_with("\xff\xd8");
    std::string error;
    auto picture = isJpeg ? Jpeg::Read(inBytes, error) : Png::Read(inBytes, inWithPixels, error);
    if (!picture)
        Log::Error(Text::Format("{0} is no picture: {1}", inSource, error));
    return picture;
}

// A file that was damaged after its size was read gives transparent pixels.
std::vector<uint8_t> Decode(const std::string& inBytes, size_t inSize, std::string_view inSource)
{
    auto pixels = ReadPicture(inBytes, true, inSource).value_or(Png::Picture()).pixels;
    pixels.resize(inSize);
    return pixels;
}

std::vector<uint8_t> Premultiplied(std::vector<uint8_t> inPixels)
{
    for (size_t i = 0; i < inPixels.size(); i += 4) {
        const uint32_t alpha = inPixels[i + 3];
        for (size_t part = 0; part < 3; ++part)
            inPixels[i + part] = uint8_t((inPixels[i + part] * alpha + 127) / 255);
    }
    return inPixels;
}

/// In bytes of pixels. Smaller sheets are decoded in less than three frames' time.
constexpr size_t LARGE_SHEET = 7'000'000;
} // namespace

struct Texture::Decoding {
    std::vector<uint8_t> pixels;
    std::atomic<bool> isDone = false;
};

Asset<Texture> Texture::Load(std::string_view inPath)
{
    // Everybody who shows a picture of the package shares it.
    static auto* loaded = new std::unordered_map<std::string, std::weak_ptr<Texture>>;
    const std::string file = Package::PlaceOf(inPath, ".png");
    if (file.empty())
        return nullptr;
    auto& place = (*loaded)[file];
    if (auto texture = place.lock(); texture && !texture->IsFree())
        return texture;
    const auto texture = FromSource([=] { return Disk::Read(file).value_or(""); }, file);
    if (texture)
        texture->_path = inPath;
    place = texture.Shared();
    return texture;
}

Asset<Texture> Texture::FromSource(std::function<std::string()> inBytes, std::string_view inSource)
{
    const auto picture = ReadPicture(inBytes(), false, inSource);
    if (!picture)
        return nullptr;
    auto texture = std::make_shared<Texture>(picture->width, picture->height);
    texture->_path = inSource;
    texture->_source = inBytes;
    const size_t size = size_t(picture->width) * picture->height * 4;
    if (size > LARGE_SHEET && Gpu::IsRunning() && Clock::FixedDelta() == 0) {
        const auto decoding = texture->_decoding = std::make_shared<Decoding>();
        Worker::Run(
            [=, source = texture->_path] {
                decoding->pixels = Premultiplied(Decode(inBytes(), size, source));
            },
            [=] { decoding->isDone = true; });
    }
    return texture;
}

Asset<Texture> Texture::FromBytes(std::string_view inBytes, std::string_view inSource)
{
    auto picture = ReadPicture(inBytes, true, inSource);
    if (!picture)
        return nullptr;
    auto texture = std::make_shared<Texture>(picture->width, picture->height);
    texture->_path = inSource;
    texture->_pixels = std::move(picture->pixels);
    return texture;
}

static const BundledType TEXTURES(".png", [](const BundledFile& inFile) {
    return Texture::FromSource([bytes = std::make_shared<std::string>(inFile.bytes)] { return *bytes; },
                               inFile.place);
});

Asset<Texture> Texture::OfSize(int inWidth, int inHeight)
{
    return Asset<Texture>::Make(std::max(1, inWidth), std::max(1, inHeight));
}

Asset<Texture> Texture::Target(int inWidth, int inHeight)
{
    auto texture = OfSize(inWidth, inHeight);
    texture->_kind = TARGET;
    return texture;
}

const std::vector<uint8_t>& Texture::Pixels() const
{
    if (_pixels.empty())
        _pixels = ReadPixels();
    return _pixels;
}

// A picture that nobody has filled yet is transparent.
std::vector<uint8_t> Texture::ReadPixels() const
{
    const size_t size = size_t(_width) * _height * 4;
    if (!_pixels.empty())
        return _pixels;
    return _source ? Decode(_source(), size, _path) : std::vector<uint8_t>(size);
}

bool Texture::IsOnItsWay() const
{
    return _decoding && !_decoding->isDone && Clock::FixedDelta() == 0;
}

std::vector<uint8_t> Texture::TakePixelsForTheCard() const
{
    const auto decoding = std::exchange(_decoding, nullptr);
    return decoding && decoding->isDone && !decoding->pixels.empty() ? std::move(decoding->pixels)
                                                                     : Premultiplied(ReadPixels());
}

void Texture::SetPixels(std::vector<uint8_t> inPixels)
{
    Gpu::Forget(*this);
    _source = nullptr;
    _decoding = nullptr;
    _pixels = std::move(inPixels);
    _pixels.resize(size_t(_width) * _height * 4);
}

std::string Texture::ToPng() const
{
    return Png::Write(_width, _height, Pixels());
}

void Texture::Free()
{
    Gpu::Forget(*this);
    _width = _height = 0;
    _pixels = {};
    _source = nullptr;
    _decoding = nullptr;
}

std::optional<Png::Picture> Png::Read(std::string_view inBytes, bool inWithPixels, std::string& outError)
{
    png_image image{.version = PNG_IMAGE_VERSION};
    Picture picture;
    if (png_image_begin_read_from_memory(&image, inBytes.data(), inBytes.size())) {
        image.format = PNG_FORMAT_RGBA;
        picture.width = int(image.width);
        picture.height = int(image.height);
        if (std::max(picture.width, picture.height) > Texture::LARGEST) {
            outError = "it is too large";
            png_image_free(&image);
            return std::nullopt;
        }
        if (inWithPixels) {
            picture.pixels.resize(PNG_IMAGE_SIZE(image));
            png_image_finish_read(&image, nullptr, picture.pixels.data(), -int(image.width * 4), nullptr);
        }
    }
    png_image_free(&image);
    if (PNG_IMAGE_FAILED(image)) {
        outError = image.message;
        return std::nullopt;
    }
    if (inBytes.rfind("IEND") == inBytes.npos) {
        outError = "its end is missing";
        return std::nullopt;
    }
    return picture;
}

std::string Png::Write(int inWidth, int inHeight, std::span<const uint8_t> inPixels)
{
    png_image image{.version = PNG_IMAGE_VERSION};
    image.width = inWidth;
    image.height = inHeight;
    image.format = PNG_FORMAT_RGBA;
    std::string bytes(PNG_IMAGE_PNG_SIZE_MAX(image), '\0');
    png_alloc_size_t size = bytes.size();
    if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, inPixels.data(), -inWidth * 4, nullptr))
        size = 0;
    bytes.resize(size);
    return bytes;
}
