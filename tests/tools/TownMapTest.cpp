#include "base/Text.h"
#include "engine/files/Package.h"
#include "worldmap/map/MapData.h"
#include "worldmap/map/WorldArea.h"
#include <gtest/gtest.h>
#include <set>

// Whoever moves a tree or a house may close a way without seeing it.
TEST(TownMap, FriendsCanWalkToEverythingAndAllGroundIsDrawn)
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
}
