#pragma once
#include "tools/map/MapObject.h"

namespace Tiled {
class TiledMap;

struct Layer {
    Layer(const Json& inNode, int inDepth);
    Layer(const Layer&) = delete;
    virtual ~Layer() = default;

    std::string Name;
    int Width, Height, LayerDepth;
    bool Visible;
    float Opacity;
    std::optional<PropertyCollection> Properties;
};

struct TileLayer : Layer {
    static constexpr uint32_t FlippedHorizontallyFlag = SpriteEffects::FlippedHorizontallyFlag,
                              FlippedVerticallyFlag = SpriteEffects::FlippedVerticallyFlag,
                              FlippedAntiDiagonallyFlag = SpriteEffects::FlippedAntiDiagonallyFlag;

    TileLayer(const Json& inNode, const TiledMap& inMap, int inDepth);

    const TiledMap* BaseMap;
    /// Global ids with their flags, row by row.
    std::vector<uint32_t> Data;
    /// In the same order; nullptr where there is none.
    std::vector<const Tile*> Tiles;
};

struct MapObjectLayer : Layer {
    MapObjectLayer(const Json& inNode, const TiledMap& inMap);

    /// Scaled to the world's cells.
    OrderedMap<std::string, std::vector<MapObject>> namedObjects;
    ::Color Color;
};
} // namespace Tiled
