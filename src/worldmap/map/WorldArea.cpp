#include "worldmap/map/WorldArea.h"
#include "base/Lists.h"
#include "worldmap/map/MapData.h"

std::string_view WorldArea::GetAreaName(Vec2 inPoint) const
{
    for (const auto& [name, corners] : Areas())
        if (MapData::IsInPoint(corners, inPoint))
            return name;
    return {};
}

std::string_view WorldArea::GetAreaNameWithWorldPoint(Vec2 inPoint) const
{
    for (const auto& [name, corners] : Areas())
        if (MapData::IsInWorldPoint(corners, inPoint))
            return name;
    return {};
}

std::span<const TileIndexer> WorldArea::GetAreaIndexes(std::string_view inName) const
{
    const auto* corners = Areas().Find(inName);
    return corners ? *corners : std::span<const TileIndexer>();
}

void WorldArea::OverlapedAreaNames(const Rect& inRect, Names& ioNames) const
{
    const auto isInside = [&](TileIndexer inCorner) {
        return inRect.Contains(ExtensionMethod::ConvertToWorldPosition(inCorner, 0).XY());
    };
    for (const auto& [name, corners] : Areas())
        if (!Lists::Has(ioNames, name) && std::ranges::any_of(corners, isInside))
            ioNames.push_back(name);
}

void WorldArea::GetIntersectionAreaNames(Vec2 inBegin, Vec2 inEnd, Names& ioNames) const
{
    for (const auto& [name, corners] : Areas())
        if (!Lists::Has(ioNames, name) && MapData::CheckIntersection(corners, inBegin, inEnd))
            ioNames.push_back(name);
}

const NamedCells& WorldArea::Areas() const
{
    static const NamedCells NONE;
    return _data ? _data->Areas : NONE;
}
