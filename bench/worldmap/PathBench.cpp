#include "worldmap/characters/Pathfinding.h"
#include "worldmap/map/MapData.h"
#include "worldmap/map/WorldGrid.h"
#include <benchmark/benchmark.h>

namespace {
/// The real town with all areas open, and all built that ever stands in the way.
class WholeTown {
public:
    WholeTown()
    {
        MapData map;
        map.Initialize();
        grid.Init(map.MapSize.x, map.MapSize.y);
        grid.ForEach([&](GridNode*, int inX, int inY) {
            if (const Tile* tile = map.BaseTiles({inX, inY}))
                grid.Store({!tile->Name.empty(), Iso({inX, inY}), inX, inY, 10}).isOpenArea = true;
        });
        for (const auto& [id, structure] : map.StructureList)
            Block(structure);
        for (const auto& scenery : map.EnvStructureList)
            Block(scenery);
    }
    static Vec3 Iso(TileIndexer inCell) { return ExtensionMethod::ConvertToIsoPosition(inCell); }
    PathResult Way(TileIndexer inFrom, TileIndexer inTo) const
    {
        return Pathfinding(grid).FindPath({.pathStart = Iso(inFrom), .pathEnd = Iso(inTo)});
    }
    /// The cell to which it is the most steps from there.
    TileIndexer Farthest(TileIndexer inFrom) const
    {
        std::vector<const GridNode*> reached{grid.At(inFrom)};
        std::set known{reached[0]};
        for (size_t i = 0; i < reached.size(); ++i)
            for (const GridNode* next : grid.GetWalkableNeighbours(*reached[i]))
                if (known.insert(next).second)
                    reached.push_back(next);
        return {reached.back()->gridX, reached.back()->gridY};
    }

    WorldGrid grid;

private:
    void Block(const BaseMapObjectData& inThing)
    {
        for (const auto& [animation, cells] : inThing.Areas)
            for (const TileIndexer cell : cells)
                if (GridNode* node = grid.At(inThing.Index + cell))
                    node->walkable = false;
    }
};

// From one end of the town to the other; with 0 the goal is closed, so that every cell is searched in vain.
void WayAcrossTheTown(benchmark::State& state)
{
    const WholeTown town;
    const bool exists = state.range(0);
    const TileIndexer from = town.Farthest({56, 70}), to = town.Farthest(from);
    town.grid.At(to)->isOpenArea = exists;
    for (auto _ : state)
        if (town.Way(from, to).success != exists)
            state.SkipWithError("not the way that was meant");
    state.SetLabel(Text::Format("{0},{1} to {2},{3}", from.x, from.y, to.x, to.y));
}
BENCHMARK(WayAcrossTheTown)->ArgName("exists")->Arg(1)->Arg(0)->Unit(benchmark::kMillisecond);
} // namespace
