#pragma once
#include "tools/map/TileSet.h"

namespace Tiled {
struct MapObjectLayer;

enum class ObjectType : uint8_t { Tile, Box, Ellipse, Polygon, Polyline };

/// A shape on the map: in the editor's pixels when it is read, in the world's cells once it is scaled.
struct BaseObject {
    explicit BaseObject(const Json& inNode);
    BaseObject(ObjectType inType, Rect inBounds, float inRotation, std::vector<Vec2> inPoints);

    /// The world's axes are the editor's, exchanged and mirrored. Afterwards cell n reaches from n to n + 1
    /// for the bounds, and has its middle at n for the points.
    void ScaleObject(float inTileWidth, float inTileHeight);
    /// Outlines of fewer than four points, open lines, ellipses and tiles hold nothing.
    bool IsInPoint(Vec2 inPoint) const;

    ObjectType ObjType = ObjectType::Box;
    Rect Bounds;
    float Rotation = 0;
    /// Of polygons and polylines.
    std::vector<Vec2> Points;
};

struct MapObject : BaseObject {
    MapObject(const Json& inNode, const MapObjectLayer& inLayer);

    std::string Name, Type;
    std::optional<PropertyCollection> Properties;
    /// The tile that it shows; 0 for none.
    uint32_t GID;
    bool Visible;
    const MapObjectLayer* ParentObjectLayer;
    SpriteEffects SpriteEffect;
};
} // namespace Tiled
