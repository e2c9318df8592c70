#include "base/Text.h"
#include "engine/files/Package.h"
#include "worldmap/map/MapData.h"
#include "worldmap/map/WorldArea.h"
#include <gtest/gtest.h>
#include <set>

// Whoever moves a tree or a house may close a way without seeing it.
TEST(TownMap, EveryWayIsFreeAndAllGroundIsDrawn)
{
    MapData map;
    const auto text = Package::Read("Json/TiledWorldMap/TestMapData", ".txt");
    ASSERT_TRUE(map.Initialize(MapData::Read(*text, "the map")));
    WorldArea areas;
    areas.AddAreaObject(map.AreaData);
    std::set<TileIndexer> free;
    for (int x = 0; x < map.MapSize.x; ++x)
        for (int y = 0; y < map.MapSize.y; ++y) {
            ASSERT_NE(areas.GetAreaName(TileIndexer{x, y}), "") << x << "," << y;
            free.insert({x, y});
        }

    const auto block = [&](const BaseMapObjectData& inThing) {
        for (const auto& [state, cells] : inThing.Areas)
            for (const auto [x, y] : cells)
                free.erase({inThing.Index.x + x, inThing.Index.y + y});
    };
    std::ranges::for_each(map.EnvStructureList, block);
    std::ranges::for_each(map.EnvCarpetList, block);
    for (const auto& [id, thing] : map.StructureList)
        block(thing);

    const auto goal = [](const BaseMapObjectData& inThing) {
        return ExtensionMethod::ConvertToIndex(inThing.DestPosition);
    };
    std::vector<TileIndexer> reached;
    const auto step = [&](TileIndexer inCell) {
        if (free.erase(inCell))
            reached.push_back(inCell);
    };
    step(goal(*map.StructureList.Find("HOUSE")));
    for (size_t i = 0; i < reached.size(); ++i) {
        const auto [x, y] = reached[i];
        for (const TileIndexer next : {TileIndexer{x + 1, y}, {x - 1, y}, {x, y + 1}, {x, y - 1}})
            step(next);
    }
    for (const auto& [id, thing] : map.StructureList)
        EXPECT_TRUE(!thing.Interactable || std::ranges::count(reached, goal(thing))) << id;

    // Deer and raccoons come down three cells to where they stay, and are as broad as three.
    for (const auto& [kind, animal] : map.AnimalData)
        for (const auto& [place, direction] : animal.positionList)
            for (int step = 0; step <= 3; ++step)
                for (int side = -1; side <= 1; ++side) {
                    const TileIndexer cell = direction == EWalkingAnimalDirection::RIGHT_DOWN
                                                 ? TileIndexer{place.x + side, place.y + step}
                                                 : TileIndexer{place.x + step, place.y + side};
                    EXPECT_TRUE(std::ranges::count(reached, cell))
                        << "an animal walks into what blocks " << cell.x << "," << cell.y;
                }
}
