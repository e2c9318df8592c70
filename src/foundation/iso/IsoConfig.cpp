/*
 * Converts between cells of the grid, iso positions and world positions. A cell index times the
 * cell's edge gives an iso position, and ToWorld turns and tips that into the picture; ToIso and
 * ToGround go back. The settings are read once, on the first call of Instance, and all conversions
 * of cells share them.
 */
#include "foundation/iso/IsoConfig.h"
#include "foundation/settings/PackageSettings.h"
#include <numbers>

IsoConfig& IsoConfig::Instance()
{
    static IsoConfig instance = ReadSettings<IsoConfig>("IsoConfig");
    return instance;
}

void IsoConfig::Fields(FieldList& f)
{
    f("ISO_ANGLE", ISO_ANGLE)("TILE_SIZE", TILE_SIZE)("BASIC_TILE_SPRITE", BASIC_TILE_SPRITE);
}

namespace {
constexpr float RADIANS = std::numbers::pi_v<float> / 180;
// The ground is turned by 45 degrees, and then tipped so far that its edges rise by the angle.
constexpr float TURN = std::numbers::sqrt2_v<float> / 2;

/// Its sine and its cosine.
std::pair<float, float> Tip()
{
    // Seen from the front, an edge turned by 45 degrees rises by the sine of the tip per unit
    // across, so that sine is the tangent of the wanted angle: 26.565 degrees give 0.5, and a
    // cosine of 0.866. Both are static, so later changes of ProjectionAngle have no effect.
    static const float sine = std::tan(IsoConfig::ProjectionAngle * RADIANS),
                       cosine = std::sqrt(1 - sine * sine);
    return {sine, cosine};
}

Vec3 TurnBack(float inAcross, float inHeight, float inDepth)
{
    // Undoes the turn in ToWorld: the sum of depth and across is 2 * x * TURN, and TURN squared is
    // one half, which leaves x.
    return {(inDepth + inAcross) * TURN, inHeight, (inDepth - inAcross) * TURN};
}
} // namespace

float IsoConfig::SIN_ISO_ANGLE() const
{
    return -std::sin(ISO_ANGLE * RADIANS);
}

float IsoConfig::COS_ISO_ANGLE() const
{
    return -std::cos(ISO_ANGLE * RADIANS);
}

Vec3 IsoConfig::ToWorld(Vec3 inIsoPosition) const
{
    const auto [sine, cosine] = Tip();
    // How far back the place lies on the ground. For {2, 0, 2} it is 2.83, which with a sine of
    // 0.5 gives the world position {0, 1.41, 2.45}.
    const float depth = (inIsoPosition.x + inIsoPosition.z) * TURN;
    return {(inIsoPosition.x - inIsoPosition.z) * TURN, inIsoPosition.y * cosine + depth * sine,
            depth * cosine - inIsoPosition.y * sine};
}

Vec3 IsoConfig::ToIso(Vec3 inWorldPosition) const
{
    const auto [sine, cosine] = Tip();
    const auto [x, y, z] = inWorldPosition;
    // The tip is a rotation, so the same sine and cosine with the signs exchanged undo it.
    return TurnBack(x, y * cosine - z * sine, y * sine + z * cosine);
}

Vec3 IsoConfig::ToGround(Vec2 inWorldPoint, float inHeight) const
{
    const auto [sine, cosine] = Tip();
    // A point of the picture has no depth, so this solves the y of ToWorld for it at the given
    // height. At height 0 and a sine of 0.5, a y of 5 means a depth of 10.
    return TurnBack(inWorldPoint.x, inHeight, (inWorldPoint.y - inHeight * cosine) / sine);
}

Vec3 ExtensionMethod::ConvertToIsoPosition(TileIndexer inTile)
{
    return ConvertToIsoPosition(Vec2{float(inTile.x), float(inTile.y)});
}
Vec3 ExtensionMethod::ConvertToIsoPosition(Vec2 inIndex)
{
    // With a tile width of 10 the edge is 7.07, so the cell's diagonal spans the 10 units in the
    // picture. The position is the middle of the cell.
    const float cell = IsoConfig::Instance().SNAP_SIZE_ON_ISO();
    return {inIndex.x * cell, 0, inIndex.y * cell};
}

TileIndexer ExtensionMethod::ConvertToIndex(Vec3 inIsoPosition)
{
    return ConvertToIndex(Vec2{inIsoPosition.x, inIsoPosition.z} / IsoConfig::Instance().SNAP_SIZE_ON_ISO());
}
TileIndexer ExtensionMethod::ConvertToIndex(Vec2 inIndex)
{
    // Rounds where a cast would cut towards 0: -0.6 gives -1. By default 0.5 gives 0 and 1.5 gives
    // 2.
    return {int(std::nearbyint(inIndex.x)), int(std::nearbyint(inIndex.y))};
}

Vec3 ExtensionMethod::ConvertToWorldPosition(TileIndexer inTile, float inHeight)
{
    const Vec3 place = ConvertToIsoPosition(inTile);
    // The height is in iso units and is tipped as well: with a cosine of 0.866, 10 units raise the
    // picture by 8.66.
    return IsoConfig::Instance().ToWorld({place.x, inHeight, place.z});
}
