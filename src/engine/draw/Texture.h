#pragma once
#include "engine/Asset.h"
#include "engine/Geometry.h"

/// A picture that can be drawn. Pixels are RGBA with 8 bits each and straight alpha, the bottom row first.
///
/// Pictures of the package are decoded when they are first drawn or read; without a window that may be never.
class Texture {
public:
    /// A PNG of the package by its path without extension. None when missing; a broken one is reported as
    /// well.
    static Asset<Texture> Load(std::string_view inPath);
    /// A PNG from memory. None, with one log line naming inSource, when the bytes are no picture.
    static Asset<Texture> FromPng(std::string_view inBytes, std::string_view inSource = "picture");
    /// Transparent, to be filled through SetPixels.
    static Asset<Texture> OfSize(int inWidth, int inHeight);
    /// For cameras to draw into. Reads as transparent without a window.
    static Asset<Texture> Target(int inWidth, int inHeight);

    int Width() const { return _width; }
    int Height() const { return _height; }
    /// The path it was loaded by, or a name given to it.
    const std::string& Path() const { return _path; }
    void SetPath(std::string_view inPath) { _path = inPath; }

    std::span<const uint8_t> Pixels() const;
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
    int _width, _height;
    std::string _path;
    /// Where to read the pixels again; "" for pictures made by the game.
    std::string _file;
    mutable std::vector<uint8_t> _pixels;
    bool _isTarget = false;
    /// The copy on the graphics card, and whether it is older than the pixels.
    mutable uint32_t _copy = 0;
    mutable bool _isCopyCurrent = false;
};
