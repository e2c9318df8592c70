/*
 * Compares the names of a map's objects and layers with the ids of the table's rows, in both
 * directions, and gathers a line for each mismatch into one string. The fixed layers are looked
 * for first. The comparison itself needs the object layers of buildings and of their sizes;
 * without either of them only the missing layers are reported.
 */
#include "tools/map/MapCheck.h"
#include "base/Text.h"
#include "tools/map/TiledMap.h"
#include <set>

namespace Tiled {
using EType = ServerStatics::WorldStructure::EType;

std::string CheckMap(const TiledMap& inMap, std::span<const ServerStatics::WorldStructure> inRows)
{
    std::string report;
    const std::pair<const char*, const Layer*> layers[] = {{TiledMap::kBUILDING, inMap.BuildingLayer()},
                                                           {TiledMap::kBUILDING_SIZE, inMap.SizeLayer()},
                                                           {TiledMap::kAREA, inMap.AreaLayer()},
                                                           {TiledMap::kDEFAULT, inMap.DefaultTileLayer()}};
    for (const auto& [name, layer] : layers)
        if (!layer)
            report += Text::Format("\"{0}\" Layer가 존재하지 않습니다..\n", name);
    // The area and default layers aren't used below, so without them the comparison still goes on.
    if (!inMap.BuildingLayer() || !inMap.SizeLayer())
        return report;

    const auto &buildings = inMap.BuildingLayer()->namedObjects, &sizes = inMap.SizeLayer()->namedObjects;
    const auto expect = [&](bool inIsThere, const std::string& inName, const char* inWhere,
                            const char* inFrom) {
        if (!inIsThere)
            report += Text::Format("{0}가 {1} 존재하지 않습니다.(From {2})\n", inName, inWhere, inFrom);
    };
    // First what the table has and the map lacks, then the other way round.
    std::set<std::string> ids;
    for (const auto& row : inRows) {
        // Rows of any type count as known, also those that are neither Structure nor TileCover.
        ids.insert(row.id);
        if (row.type() == EType::Structure) {
            expect(buildings.Has(row.id), row.id, "building layer에", "Static");
            expect(sizes.Has(row.id), row.id, "building size layer에", "Static");
        } else if (row.type() == EType::TileCover) {
            expect(inMap.LayerList.Has(row.id), row.id, "TileLayer로", "Static");
        }
    }
    for (const auto& [name, objects] : buildings) {
        expect(ids.contains(name), name, "Static에", "building");
        // A Structure row that has its building but no box gives two lines: one from the loop over
        // the rows, one from here.
        expect(sizes.Has(name), name, "building size layer에", "building");
    }
    for (const auto& [name, objects] : sizes) {
        expect(ids.contains(name), name, "Static에", "size");
        expect(buildings.Has(name), name, "building layer에", "size");
    }
    // Object layers such as "carpets" need no row; a tile layer does, unless it has one of the
    // reserved names.
    for (const auto& [name, layer] : inMap.LayerList)
        if (TiledMap::IsTileObject(*layer))
            expect(ids.contains(name), name, "Static에", "TileLayer");
    return report;
}
} // namespace Tiled
