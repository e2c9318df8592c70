#pragma once
#include "base/Json.h"
#include "base/OrderedMap.h"
#include "engine/Geometry.h"
#include <map>

/// A map as the editor Tiled writes it, in its first JSON form. Only tools read it.
namespace Tiled {
/// What is wrong with a map that can't be used.
struct MapError : std::runtime_error {
    using runtime_error::runtime_error;
};

struct Property {
    std::string Name, RawValue;

    int AsInt() const { return Json(RawValue).Int(); }
    float AsFloat() const { return Json(RawValue).Float(); }
    bool AsBool() const { return Json(RawValue).Bool(); }
};

struct PropertyCollection {
    PropertyCollection() = default;
    explicit PropertyCollection(const Json& inObject);
    /// None when the node has no "properties".
    static std::optional<PropertyCollection> Of(const Json& inNode);

    OrderedMap<std::string, Property> values;
};

/// The top three bits of a global tile id say how its picture is mirrored.
struct SpriteEffects {
    static constexpr uint32_t FlippedHorizontallyFlag = 1u << 31, FlippedVerticallyFlag = 1u << 30,
                              FlippedAntiDiagonallyFlag = 1u << 29, ID_BITS = FlippedAntiDiagonallyFlag - 1;
    static SpriteEffects Of(uint32_t inGlobalId);

    bool flippedHorizontally = false, flippedVertically = false, flippedAntiDiagonally = false;
};

/// "#rrggbb", each channel as its byte: 0 to 255.
Color ReadColorBytes(std::string_view inText);

struct TileSet;

struct Tile {
    Tile(const Tiled::TileSet& inTileSet, int inId, PropertyCollection inProperties,
         std::string inSpritePath);

    int OriginalID, CurrentID;
    const Tiled::TileSet* TileSet;
    /// In the picture of its set.
    Rect Source;
    PropertyCollection Properties;
    ::Color Color;
    Tiled::SpriteEffects SpriteEffects;
    int MapTileWidth = 0;
    std::string SpritePath;
};

struct TileFrame {
    int TileID = 0;
    /// Milliseconds.
    float Duration = 0;
};

struct TileAnimation {
    void AddTileFrame(int inTileID, float inDuration) { TileFrames.push_back({inTileID, inDuration}); }
    std::vector<TileFrame> TileFrames;
};

/// Only a collection of single pictures has `Tiles`. All its ids are global ones.
struct TileSet {
    using Finished = std::function<void(const TileSet&)>;

    TileSet(const Json& inNode, int inFirstId, Finished inOnFinished = nullptr);
    TileSet(const TileSet&) = delete;

    /// "../Resources/Trees/oak.png": "Trees/oak"
    static std::string GetResourcePath(std::string_view inPath);

    int FirstId;
    std::string Name, Image;
    int TileWidth, TileHeight, Spacing, Margin, TileOffsetX, TileOffsetY;
    std::optional<Color> ColorKey;
    std::map<int, Tile> Tiles;
    std::map<int, PropertyCollection> TileProperties;
    std::map<int, TileAnimation> AnimatedTiles;
    /// For who loads its `Image`.
    Finished OnFinishedLoadingTileSet;
};
} // namespace Tiled
