#pragma once
#include "engine/Geometry.h"

/// A cell of the world map's grid.
struct TileIndexer {
    int x = 0, y = 0;
    friend auto operator<=>(const TileIndexer&, const TileIndexer&) = default;
    friend TileIndexer operator+(TileIndexer inA, TileIndexer inB) { return {inA.x + inB.x, inA.y + inB.y}; }
    friend TileIndexer operator-(TileIndexer inA, TileIndexer inB) { return {inA.x - inB.x, inA.y - inB.y}; }
    friend TileIndexer operator*(TileIndexer inA, int inFactor)
    {
        return {inA.x * inFactor, inA.y * inFactor};
    }
    friend TileIndexer operator/(TileIndexer inA, int inDivisor)
    {
        return {inA.x / inDivisor, inA.y / inDivisor};
    }
};

/// How the world map turns its square cells into a picture seen from above at a slant: "IsoConfig" in the
/// package. An iso position is x and z on the ground and y above it; a world position is what the camera
/// sees.
class IsoConfig {
public:
    static IsoConfig& Instance();
    void Fields(FieldList& f);

    /// The slope of a cell's edges in the picture, in degrees.
    float ISO_ANGLE = 26.565f;
    /// Of a cell in the picture.
    Vec2 TILE_SIZE{10, 10};
    /// The path of a sprite of plain ground, for editors.
    std::string BASIC_TILE_SPRITE;
    /// The sine and the cosine of that angle, each with a minus.
    float SIN_ISO_ANGLE() const;
    float COS_ISO_ANGLE() const;
    /// The edge of a cell in iso positions.
    float SNAP_SIZE_ON_ISO() const { return TILE_SIZE.x / 1.4142135f; }

    /// The angle that the three below go by, as it is when the first of them is used.
    static inline float ProjectionAngle = 26.565f;
    /// Its z grows with the distance from the viewer, and so sorts what stands on the ground.
    Vec3 ToWorld(Vec3 inIsoPosition) const;
    /// The way back.
    Vec3 ToIso(Vec3 inWorldPosition) const;
    /// The iso position on the ground, or this high above it, that is seen at a point of the picture.
    Vec3 ToGround(Vec2 inWorldPoint, float inHeight = 0) const;
};

namespace ExtensionMethod {
Vec3 ConvertToIsoPosition(TileIndexer inTile);
Vec3 ConvertToIsoPosition(Vec2 inIndex);
/// The nearest cell; what lies halfway goes to the even one.
TileIndexer ConvertToIndex(Vec3 inIsoPosition);
TileIndexer ConvertToIndex(Vec2 inIndex);
Vec3 ConvertToWorldPosition(TileIndexer inTile, float inHeight);
} // namespace ExtensionMethod
