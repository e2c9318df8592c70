#include "engine/draw/Texture.h"
#include "base/Log.h"
#include "engine/draw/Gpu.h"
#include "engine/files/BundledType.h"
#include "engine/files/Disk.h"
#include "engine/files/Package.h"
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
} // namespace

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
    const auto picture = ReadPicture(Disk::Read(file).value_or(""), false, file);
    if (!picture)
        return nullptr;
    auto texture = std::make_shared<Texture>(picture->width, picture->height);
    texture->_path = inPath;
    texture->_file = file;
    place = texture;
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
    return Texture::FromBytes(inFile.bytes, inFile.place);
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

// A file that was damaged since, and a picture that nobody has filled yet, are transparent.
std::vector<uint8_t> Texture::ReadPixels() const
{
    std::vector<uint8_t> pixels = _pixels;
    if (pixels.empty() && !_file.empty())
        if (auto picture = ReadPicture(Disk::Read(_file).value_or(""), true, _file))
            pixels = std::move(picture->pixels);
    pixels.resize(size_t(_width) * _height * 4);
    return pixels;
}

void Texture::SetPixels(std::vector<uint8_t> inPixels)
{
    Gpu::Forget(*this);
    _file.clear();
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
    _file.clear();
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
