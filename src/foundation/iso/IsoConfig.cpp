#include "foundation/iso/IsoConfig.h"
#include "foundation/settings/PackageSettings.h"
#include <numbers>

IsoConfig& IsoConfig::Instance()
{
    static IsoConfig instance = ReadSettings<IsoConfig>("IsoConfig");
    return instance;
}

Vec3 IsoConfig::ToWorld(Vec3 inIsoPosition) const
{
    // The ground is turned by 45 degrees, and then tipped so far that its edges rise by the angle.
    const float sine = std::tan(ISO_ANGLE * std::numbers::pi_v<float> / 180),
                cosine = std::sqrt(1 - sine * sine);
    const float half = std::numbers::sqrt2_v<float> / 2;
    const float depth = (inIsoPosition.x + inIsoPosition.z) * half;
    return {(inIsoPosition.x - inIsoPosition.z) * half, inIsoPosition.y * cosine + depth * sine,
            depth * cosine - inIsoPosition.y * sine};
}

Vec3 ExtensionMethod::ConvertToIsoPosition(TileIndexer inTile)
{
    return ConvertToIsoPosition(Vec2{float(inTile.x), float(inTile.y)});
}
Vec3 ExtensionMethod::ConvertToIsoPosition(Vec2 inIndex)
{
    const float cell = IsoConfig::Instance().SNAP_SIZE_ON_ISO();
    return {inIndex.x * cell, 0, inIndex.y * cell};
}

TileIndexer ExtensionMethod::ConvertToIndex(Vec3 inIsoPosition)
{
    return ConvertToIndex(Vec2{inIsoPosition.x, inIsoPosition.z} / IsoConfig::Instance().SNAP_SIZE_ON_ISO());
}
TileIndexer ExtensionMethod::ConvertToIndex(Vec2 inIndex)
{
    return {int(std::nearbyint(inIndex.x)), int(std::nearbyint(inIndex.y))};
}

Vec3 ExtensionMethod::ConvertToWorldPosition(TileIndexer inTile, float inHeight)
{
    const Vec3 place = ConvertToIsoPosition(inTile);
    return IsoConfig::Instance().ToWorld({place.x, inHeight, place.z});
}
