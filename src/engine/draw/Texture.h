#pragma once
#include "engine/Asset.h"
#include "engine/Geometry.h"

/// A picture that can be drawn. Pixels are RGBA with 8 bits each and straight alpha, the bottom row first.
///
/// Pictures of the package and of bundles are decoded when they are first drawn or read; without a window
/// that may be never. A large sheet would hold up that frame: it is decoded beside the game from its loading
/// on, and isn't seen until that is done. With frames of a fixed length it is there at once.
class Texture {
public:
    /// A PNG of the package by its path without extension. None when missing; a broken one is reported as
    /// well.
    static Asset<Texture> Load(std::string_view inPath);
    /// What every graphics card that runs the game can take, in pixels.
    static constexpr int LARGEST = 4096;

    /// A PNG or JPEG from memory. None, with one log line naming inSource, when the bytes are no picture.
    static Asset<Texture> FromBytes(std::string_view inBytes, std::string_view inSource = "picture");
    /// The same from a PNG whose bytes can be had again, on any thread; only its head is read now.
    static Asset<Texture> FromSource(std::function<std::string()> inBytes, std::string_view inSource);
    /// Transparent, to be filled through SetPixels.
    static Asset<Texture> OfSize(int inWidth, int inHeight);
    /// For cameras to draw into. Its pixels can't be read.
    static Asset<Texture> Target(int inWidth, int inHeight);

    int Width() const { return _width; }
    int Height() const { return _height; }
    /// The path it was loaded by, or a name given to it.
    const std::string& Path() const { return _path; }
    void SetPath(std::string_view inPath) { _path = inPath; }

    const std::vector<uint8_t>& Pixels() const;
    void SetPixels(std::vector<uint8_t> inPixels);
    std::string ToPng() const;

    /// Gives the memory back at once. Whoever still shows the picture shows nothing.
    void Free();
    bool IsFree() const { return _width == 0; }

    Texture(int inWidth, int inHeight) : _width(inWidth), _height(inHeight) {}
    ~Texture() { Free(); }
    Texture(const Texture&) = delete;

private:
    friend class Gpu;
    friend class Glyphs;
    struct Decoding;
    enum EKind : uint8_t { PICTURE, TARGET, GLYPHS };
    std::vector<uint8_t> ReadPixels() const;
    bool IsOnItsWay() const;
    /// Colours times their alpha, as everything is mixed.
    std::vector<uint8_t> TakePixelsForTheCard() const;

    int _width, _height;
    std::string _path;
    /// Gives the PNG again; none for pictures made by the game.
    std::function<std::string()> _source;
    mutable std::shared_ptr<Decoding> _decoding;
    mutable std::vector<uint8_t> _pixels;
    EKind _kind = PICTURE;

    /// The copy on the graphics card, and the run of the card that it was made in; 0 when there is none, or
    /// an old one.
    mutable uint32_t _copy = 0, _copyRun = 0;
    /// Renders into the copy, for targets.
    mutable uint32_t _frame = 0, _stencil = 0;
};

/// PNG files from and to straight RGBA, the bottom row first.
namespace Png {
struct Picture {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;
};
/// Without pixels when only the size is wanted. None, and outError says why, when the bytes are damaged.
std::optional<Picture> Read(std::string_view inBytes, bool inWithPixels, std::string& outError);
std::string Write(int inWidth, int inHeight, std::span<const uint8_t> inPixels);
} // namespace Png

/// The same from a JPEG, as photos and banners from the network are.
namespace Jpeg {
std::optional<Png::Picture> Read(std::string_view inBytes, std::string& outError);
} // namespace Jpeg
