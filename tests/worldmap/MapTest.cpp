/*
 * Checks the town's map data and what is computed from such data: loading from JSON, the point
 * test for polygons, the steps a grid allows, and the mesh over dark cells. The loading tests
 * share a fixture whose Read wraps a few members in a small map, loads it and returns whether that
 * worked; they then look into the loaded map. The other tests build their own input.
 */
#include "base/HeardLog.h"
#include "base/Kept.h"
#include "base/Random.h"
#include "foundation/settings/GameConfig.h"
#include "worldmap/ground/BlackAreaGenerater.h"
#include "worldmap/map/MapData.h"
#include "worldmap/map/WorldGrid.h"
#include <gtest/gtest.h>

namespace {
class Map : public testing::Test {
protected:
    bool Read(const std::string& inMembers, const std::string& inSize = R"({"x":4, "y":3})")
    {
        return map.Initialize(Json::Parse(R"({"map_size":)" + inSize + "," + inMembers + "}"));
    }
    MapData map;

private:
    const Kept<int> _rows{GameConfig::WORLD_TILE_ROW_COUNT}, _columns{GameConfig::WORLD_TILE_COL_COUNT};
};
} // namespace

TEST_F(Map, TilesThatLieNowhereAreSkipped)
{
    // The map is 4 wide and 3 high, so x ends at 3 and y at 2. Of two tiles on one cell the later
    // one stays.
    ASSERT_TRUE(Read(R"("tiles":[{"name":"lost"}, {"index":{"x":-1,"y":0},"name":"lost"},
        {"index":{"x":0,"y":3},"name":"lost"}, {"index":{"x":3,"y":2},"name":"grass"},
        {"index":{"x":3,"y":2},"name":"sand"}])"));
    EXPECT_EQ(map.BaseTiles({0, 0}), nullptr);
    // If cells were flattened as x * 3 + y, the tile at {0,3} would land here, since both come to
    // 3. Each coordinate has to be checked by itself.
    EXPECT_EQ(map.BaseTiles({1, 0}), nullptr);
    EXPECT_EQ(map.BaseTiles({3, 2})->Name, "sand");
}

TEST_F(Map, AnAbsurdSizeFailsTheLoad)
{
    for (const char* size : {"{}", R"({"x":-4,"y":3})", R"({"x":2000000000,"y":2000000000})"})
        EXPECT_FALSE(Read(R"("tiles":[])", size)) << size;
}

TEST_F(Map, AThingKnowsItsPlacesAndWhatATapDoes)
{
    const HeardLog log;
    ASSERT_TRUE(
        Read(R"("structures":[{"name":"WELL", "index":{"x":2,"y":1}, "destination_position":{"x":1,"y":-1},
        "detail_position":{"x":5,"y":0}, "edge":{"x":10,"y":0,"w":-20,"h":30},
        "areas":[{"names":["Idle_1","Asleep_1"], "indexes":[{"x":0,"y":0},{"x":1,"y":0}]}],
        "scripts":[{"animation_name":"Idle_1", "script_name":"AT_WELL", "with_character_type":"NPC"}]},
        {"name":"WELL"}])"));
    const StructureData& well = *map.StructureList.Find(std::string("WELL"));
    EXPECT_EQ(well.DestPosition, (Vec2{3, 0}));
    EXPECT_EQ(well.Areas.Find(std::string("Asleep_1"))->size(), 2u);
    EXPECT_EQ(well.ScriptData.Find(std::string("Idle_1"))->CharacterType,
              BaseMapObjectData::ECharacterType::NPC);
    // The cell gives 34, the detail position adds 5 and the edge takes 10 away, which makes 29.
    // The edge's negative width comes out as 20.
    EXPECT_NEAR(well.WorldRect().x, 34 + 5 - 10, 0.01);
    EXPECT_NEAR(well.WorldRect().y, 51, 0.01);
    EXPECT_EQ(well.WorldRect().width, 20);
    // The second WELL has a name already taken and no index. It costs one line in the log, and the
    // first keeps its data.
    EXPECT_EQ(log.Lines(), std::vector<std::string>{"WELL"});
}

TEST(Polygon, ItsLevelAndUprightEdgesBelongToIt)
{
    // An L whose notch has x below 2 and y above 2: {2,3} lies on the upright edge of the notch,
    // {1,3} in the notch itself.
    const TileIndexer hook[] = {{0, 0}, {4, 0}, {4, 4}, {2, 4}, {2, 2}, {0, 2}};
    for (const Vec2 inside : {Vec2{1, 1}, {4, 2}, {2, 0}, {0, 0}, {3, 4}, {2, 3}, {2, 1}})
        EXPECT_TRUE(MapData::IsInPoint(hook, inside)) << inside.x << "," << inside.y;
    for (const Vec2 outside : {Vec2{5, 2}, {1, 3}, {2, 5}, {2, -1}, {0, 3}})
        EXPECT_FALSE(MapData::IsInPoint(hook, outside)) << outside.x << "," << outside.y;
    EXPECT_FALSE(MapData::IsInPoint({}, {0, 0}));
}

TEST(WorldGrid, NoStepCutsACorner)
{
    WorldGrid grid;
    grid.Init(3, 3);
    // {0,1} has no node and {1,2} is blocked. From {1,1} that rules out {0,0}, {0,2} and {2,2},
    // since each of these diagonals passes one of the two; {2,0} has free cells on both sides.
    for (int x = 0; x < 3; ++x)
        for (int y = 0; y < 3; ++y)
            if (x != 0 || y != 1)
                grid.Store({x != 1 || y != 2, {}, x, y, 0});
    std::vector<TileIndexer> steps;
    for (const GridNode* node : grid.GetWalkableNeighbours(*grid.At(1, 1)))
        steps.push_back({node->gridX, node->gridY});
    EXPECT_EQ(steps, (std::vector<TileIndexer>{{1, 0}, {2, 0}, {2, 1}}));
}

// The middle of a cell lies just beyond the band: a dark one is filled exactly once, and a clear one not at
// all.
TEST(Dusk, FillsJustTheDarkCells)
{
    constexpr int SIDE = 14;
    constexpr float CELL = 48.083f;
    for (int seed = 0; seed < 300; ++seed) {
        Random::Seed(seed);
        // Even seeds put dark patches on clear ground, odd seeds clear patches on dark.
        std::vector<int> dark(SIDE * SIDE, seed % 2);
        for (int patch = 0; patch <= seed % 4; ++patch) {
            const int left = Random::Int(0, SIDE), top = Random::Int(0, SIDE);
            const int right = Random::Int(left, SIDE), bottom = Random::Int(top, SIDE);
            for (int i = 0; i < SIDE * SIDE; ++i)
                if (left <= i % SIDE && i % SIDE <= right && top <= i / SIDE && i / SIDE <= bottom)
                    dark[i] = 1 - seed % 2;
        }
        bool touchesAtACorner = false;
        for (int i = 0; i < SIDE * (SIDE - 1) - 1; ++i)
            touchesAtACorner |= i % SIDE < SIDE - 1 && dark[i] == dark[i + SIDE + 1] &&
                                dark[i + 1] == dark[i + SIDE] && dark[i] != dark[i + 1];
        if (touchesAtACorner)
            continue;

        const auto mesh = BlackAreaGenerater::GetMesh(SIDE, SIDE, dark, CELL, 0.48f);
        const MeshData& data = mesh->Data();
        for (int i = 0; i < SIDE * SIDE; ++i) {
            // Off the centre by two different amounts, so that the point lies on no centre line or
            // diagonal of its cell. On the edge of a triangle the strict comparison below would
            // count it as outside.
            const Vec2 middle{(i % SIDE + 0.5031f) * CELL, -(i / SIDE + 0.5073f) * CELL};
            int covers = 0;
            for (size_t first = 0; first < data.parts[0].indices.size(); first += 3) {
                bool isInside = true;
                for (size_t side = 0; side < 3; ++side) {
                    const Vec2 from = data.vertices[data.parts[0].indices[first + side]].XY() - middle;
                    const Vec2 to =
                        data.vertices[data.parts[0].indices[first + (side + 1) % 3]].XY() - middle;
                    // True when the middle lies to the right of this side. All three hold only
                    // inside a clockwise triangle, so one wound the other way covers nothing.
                    isInside &= double(from.x) * to.y < double(from.y) * to.x;
                }
                covers += isInside;
            }
            if (covers != dark[i]) {
                ADD_FAILURE() << "seed " << seed << ": cell " << i << " is covered " << covers << " times";
                break;
            }
        }
    }
}
