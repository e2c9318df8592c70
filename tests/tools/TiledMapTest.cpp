#include "tools/map/TiledMap.h"
#include "base/Fields.h"
#include "base/Text.h"
#include "foundation/settings/GameConfig.h"
#include "tools/map/MapCheck.h"
#include "tools/map/MapExport.h"
#include "worldmap/map/MapData.h"
#include <gtest/gtest.h>

namespace {
// Three columns and two rows. The pond is the cell 0,0; the hut stands on 1,2 and blocks 1,1 as well.
const std::string SMALL = R"({"width": 3, "height": 2, "tilewidth": 68, "tileheight": 34,
    "tilesets": [{"firstgid": 1, "tileoffset": {"x": 0, "y": 8},
        "tiles": {"0": {"image": "grass.png"}, "1": {"image": "water.png"}, "2": {"image": "../Resources/a/hut.png"}},
        "tileproperties": {"0": {"letter": "g"}, "1": {"letter": "w", "blocks": true}}}],
    "layers": [
        {"name": "Default", "type": "tilelayer", "width": 3, "height": 2, "data": [1,1,1,1,1,2]},
        {"name": "building", "type": "objectgroup", "objects": [{"name": "HUT", "gid": 2147483651, "x": 17, "y": 17,
            "width": 200, "height": 300, "properties": {"scripts": "Idle_1:HELLO:PC", "destination_position": "-1,0"}}]},
        {"name": "building size", "type": "objectgroup", "objects": [{"name": "HUT", "width": 68, "height": 34}]},
        {"name": "Area", "type": "objectgroup", "objects": [{"name": "area1", "x": 17, "y": 17,
            "polygon": [{"x": 0, "y": 0}, {"x": 68, "y": 0}, {"x": 68, "y": 34}, {"x": 0, "y": 34}]}]}]})";

class TiledMapTest : public testing::Test {
protected:
    ~TiledMapTest() override { GRID = _grid; }

    /// The first thing that the build would say of the map with that change.
    std::string Build(std::string_view inOld = "?", std::string_view inNew = "")
    {
        return BuildFrom(Text::Replace(SMALL, inOld, inNew));
    }
    std::string BuildFrom(std::string_view inText)
    {
        try {
            map.Initialize(Json::Parse(inText));
            const auto rows = FromJson<std::vector<ServerStatics::WorldStructure>>(
                Json::Parse(R"([{"id": "HUT", "type": "Structure"}])"));
            if (const std::string findings = Tiled::CheckMap(map, rows); !findings.empty())
                return findings;
            file = Tiled::ExportMap(map, [](const std::string& inBody) {
                return inBody == "hut" ? std::optional(Rect{-10, 0, 20, 30}) : std::nullopt;
            });
            return "";
        } catch (const Tiled::MapError& error) {
            return error.what();
        }
    }

    Tiled::TiledMap map;
    Json file;

private:
    static inline auto GRID = std::tie(GameConfig::WORLD_TILE_ROW_COUNT, GameConfig::WORLD_TILE_COL_COUNT,
                                       GameConfig::TILE_WIDTH, GameConfig::TILE_HEIGHT);
    const std::tuple<int, int, int, int> _grid = GRID;
};
} // namespace

TEST_F(TiledMapTest, TheGameFindsThingsWhereTheEditorShowsThem)
{
    ASSERT_EQ(Build(), "");
    const Tiled::MapObject& area = map.AreaLayer()->namedObjects.Find("area1")->front();
    EXPECT_TRUE(area.IsInPoint({0.5f, 1.5f}));
    EXPECT_FALSE(area.IsInPoint({1.5f, 0.5f}));

    MapData town;
    ASSERT_TRUE(town.Initialize(file));
    using Cells = std::vector<TileIndexer>;
    EXPECT_EQ(town.MapSize, (TileIndexer{2, 3}));
    EXPECT_EQ(town.BaseTiles({0, 0})->Name, "wwgwwgggg");
    EXPECT_EQ(*town.EnvCarpetList.at(0).Areas.Find("Idle_1"), (Cells{{0, 0}}));
    EXPECT_EQ(*town.AreaData.Areas.Find("area1"), (Cells{{1, 2}, {1, 0}, {0, 0}, {0, 2}}));
    const StructureData& hut = *town.StructureList.Find("HUT");
    EXPECT_EQ(hut.Index, (TileIndexer{1, 2}));
    EXPECT_EQ(hut.DestPosition, (Vec2{0, 2}));
    EXPECT_EQ(hut.Edge, (Rect{-60, -50, 120, 130}));
    EXPECT_EQ(*hut.Areas.Find("Idle_1"), (Cells{{0, -1}, {0, 0}}));
    EXPECT_EQ(hut.ScriptData.Find("Idle_1")->ScriptName, "HELLO");
}

TEST_F(TiledMapTest, EveryEncodingGivesTheSameCells)
{
    for (const char* data : {R"("1,1,1,\n1,1,2", "encoding": "csv")",
                             R"("AQAAAAEAAAABAAAAAQAAAAEAAAACAAAA", "encoding": "base64")",
                             R"("eJxjZGBgYETDTEAMAABwAAg=", "encoding": "base64", "compression": "zlib")"}) {
        ASSERT_EQ(Build("[1,1,1,1,1,2]", data), "") << data;
        EXPECT_EQ(map.DefaultTileLayer()->Data, (std::vector<uint32_t>{1, 1, 1, 1, 1, 2}));
    }
}

TEST_F(TiledMapTest, MistakesAreNamed)
{
    const struct {
        const char *old, *changed, *told;
    } MISTAKES[] = {
        {"1,1,2]", "1]", "Not enough tile nodes to fill data"},
        {"1,1,2]", "1,1,2], \"encoding\": \"morse\"", "Unknown encoding: morse"},
        {"\"Area\"", "\"building\"", "Two layers have the name \"building\""},
        {"\"Area\"", "\"Other\"", "\"Area\" Layer가 존재하지 않습니다..\n"},
        {"\"HUT\", \"width\"", "\"SHED\", \"width\"",
         "HUT가 building size layer에 존재하지 않습니다.(From Static)\n"
         "HUT가 building size layer에 존재하지 않습니다.(From building)\n"
         "SHED가 Static에 존재하지 않습니다.(From size)\n"
         "SHED가 building layer에 존재하지 않습니다.(From size)\n"},
        {"1,1,2]", "1,0,2]", "the cell 0,1 in the layer \"Default\" has no ground"},
        {"hut.png", "shed.png", "\"HUT\" at 1,2 in the layer \"building\" has no body \"shed\""},
        {"\"HUT\", \"width\"", "\"HUT\", \"x\": 340, \"width\"", "stands away from its box"},
        {"\"scripts\"", "\"scrpts\"", "has a property \"scrpts\" that means nothing"},
    };
    for (const auto& [old, changed, told] : MISTAKES) {
        const std::string said = Build(old, changed);
        EXPECT_NE(said.find(told), said.npos) << told << "\n" << said;
    }
}

// Else the game's players would be the first to notice, at the title.
TEST_F(TiledMapTest, ATownThatTheGameCannotReadIsRefused)
{
    const auto town = [](int inWidth) {
        std::string cells = "1";
        for (int i = 1; i < 2 * inWidth; ++i)
            cells += ",1";
        return Text::Replace(Text::Replace(SMALL, "\"width\": 3", "\"width\": " + std::to_string(inWidth)),
                             "1,1,1,1,1,2", cells);
    };
    EXPECT_EQ(BuildFrom(town(MapData::LONGEST_SIDE)), "");
    EXPECT_TRUE(MapData().Initialize(file));
    EXPECT_EQ(BuildFrom(town(MapData::LONGEST_SIDE + 1)),
              "The game can't read a town of 1025 by 2 cells: that is too large");
}
