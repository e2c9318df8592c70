#include "base/Json.h"
#include "base/Text.h"
#include "engine/TestFrames.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/level/StageData.h"
#include "puzzle/level/StageFileExporter.h"
#include "puzzle/level/StageFileHandler.h"
#include <gtest/gtest.h>
#include <random>

namespace {
/// Keys may stand without quotes.
std::string Document(std::string inText)
{
    for (size_t colon = 0; (colon = inText.find(": ", colon)) != std::string::npos; colon += 3) {
        size_t start = colon;
        while (std::isalnum(inText[start - 1]) || inText[start - 1] == '_')
            --start;
        inText.insert(colon, 1, '"').insert(start, 1, '"');
    }
    return inText;
}

/// A small board with something of everything that a level can hold.
const std::string& FullLevel()
{
    static const std::string TEXT = Json::Parse(Document(R"({
        stage_name: "He said \"7\\8\"", turn: 25, stage_mode: 1, time: 60.5, tutorialId: 3, robot_cleaner_max_value: 0.5,
        possible_block_types: [1, 2, 5], indice_to_create_cleaner: [4, 2], cleaner_forbidden_indice: [0],
        board_size_h: 3, board_size_v: 2,
        board_data: [1, 1, 15, 0, 1, 21], block_data: [0, 205, 0, 0, 226, 0], gravity_data: [4, 4, 2, 4, 6, 0],
        mission_data: { type: [1, 10011, 100001], count: [20, 3, 1], trigger_type: [301], trigger_max_count: [2] },
        weather_data: { rainy_turn: [12, 8, 3, 1] },
        water_way_data: [{ way: [1, 2], floating_types: [1, 101], id: 0, is_dependent_rain: "True", isCircular: "False" }],
        gully_data: [{ indice: [4, 5], id: 2, start_with_water: "True" }],
        plant_data: [{ index: 1000, gravity: 4 }, { index: 1000, gravity: 2 }, { index: 2, gravity: 4, list: [1, 1, 2] }],
        item_enable_indice_data: [{ item_id: 7, indice: [1, 2] }, { item_id: 8, indice: [] }],
        floating_data: [{ index: 5, type: 1 }, { index: 1, type: 1 }],
        obstacle_data: { stick_data: [{ inLhs: 1, inRhs: 0, type: 101 }], light_obstacles: [{ index: 4, type: 12 }] },
        trigger_data: { trigger_type: [{ index: 0, type: 0 }] },
        mission_object_data: {
            bush_bunny: { isRandomSetting: "False", bunnyCount: 1, bunnyIndice: [1] },
            popcorn_machine: [{ index: 2, popcorn_count: 4 }] },
        facility_data: {
            drone_data: [{ index: 4, block_type: 2, block_count: 9, drop_index: 0, drop_block_type: 101, order: 0 }],
            warp_data: [{ srcIndex: 0, dstIndex: 1, srcDirection: 2, dstDirection: 2 }] },
        hidden_obj: [{ type: 1, predefineData: [{ index: 0, type: 1, width: 2, height: 1 }],
            auto_setting_unable_to_put: [3], auto_setting_size_data: [{ x: 2, y: 1 }], auto_setting_count: 3 }],
        gravity_effect: { starting_indice: [0], a_to_b_indice: [{ a: 0, b: [3, 4] }] },
        fairy_bottle_data: [{ index: 1, count: 2 }] })"))
                                        .ToLines();
    return TEXT;
}

/// What a level file of these few keys is read as.
std::optional<StageData> Read(const std::string& inKeys)
{
    return StageFileHandler::ReadFileByData(Document("{board_size_h: 2, board_size_v: 2, " + inKeys + "}"),
                                            false);
}

class StageFile : public testing::Test {
protected:
    HeardLog log;

    ~StageFile() override { BoardSize::Set(9, 11); }
};
} // namespace

TEST_F(StageFile, BothFormsRoundTripByteForByte)
{
    const auto fromPlain = StageFileHandler::ReadFileByData(FullLevel(), false);
    ASSERT_TRUE(fromPlain);
    EXPECT_EQ(StageFileExporter::ToText(*fromPlain, false), FullLevel());

    const std::string compressed = StageFileExporter::ToText(*fromPlain, true);
    const auto fromCompressed = StageFileHandler::ReadFileByData(compressed, true);
    ASSERT_TRUE(fromCompressed);
    EXPECT_EQ(StageFileExporter::ToText(*fromCompressed, false), FullLevel());
    EXPECT_EQ(StageFileExporter::ToText(*fromCompressed, true), compressed);
}

// A new level has all its parts, however empty; they decide what its file holds.
TEST_F(StageFile, EmptyPartsStayAndMissingOnesStayAway)
{
    StageData stage("12");
    stage.BoardDatas = stage.BlockDatas = stage.GravityDatas = std::vector<int>(99);
    const std::string text = StageFileExporter::ToText(stage, false);
    EXPECT_EQ(StageFileExporter::ToText(*StageFileHandler::ReadFileByData(text, false), false), text);

    const Json small = Json::Parse(StageFileExporter::ToText(*Read("turn: 5"), false));
    EXPECT_FALSE(small.Has("mission_data") || small.Has("weather_data") || small.Has("floating_data"));
    EXPECT_EQ(small["tutorialId"].Int(), -1);
    EXPECT_EQ(small["robot_cleaner_max_value"].Int(), 1);
}

TEST_F(StageFile, WhatCanBeNoLevelIsRefused)
{
    for (const char* document :
         {"", "[]", "{}", "{board_size_h: 11}", "{board_size_h: 0, board_size_v: 9}",
          "{board_size_h: -3, board_size_v: -3}", "{board_size_h: 33, board_size_v: 2}",
          "{board_size_h: 32, board_size_v: 32}",
          "{board_size_h: 2, board_size_v: 2, mission_data: {type: [1, 1], count: [5, 5]}}",
          "{board_size_h: 2, board_size_v: 2, water_way_data: [{way: [1, 2], floating_types: [1]}]}",
          "{board_size_h: 2, board_size_v: 2, gravity_data: [4, 2147483647]}",
          "{board_size_h: 2, board_size_v: 2, weather_data: {rainy_turn: [-2147483648, 12]}}",
          "{board_size_h: 2, board_size_v: 2, time: 1e30}"}) {
        EXPECT_FALSE(StageFileHandler::ReadFileByData(Document(document), false)) << document;
        EXPECT_EQ(BoardSize::BLOCK_TOTAL, 99) << document;
    }
}

TEST_F(StageFile, DamagedBytesAreAnError)
{
    const std::string text = FullLevel();
    const std::string packed =
        StageFileExporter::ToText(*StageFileHandler::ReadFileByData(text, false), true);
    const std::string bytes = *Text::FromBase64(packed);
    std::mt19937 random(7);

    for (size_t length = 0; length + 2 < text.size(); length += 13)
        EXPECT_FALSE(StageFileHandler::ReadFileByData(text.substr(0, length), false)) << length;
    for (size_t length = 0; length < bytes.size(); ++length)
        EXPECT_FALSE(StageFileHandler::ReadFileByData(Text::ToBase64(bytes.substr(0, length)), true))
            << length;
    for (size_t i = 0; i < bytes.size(); ++i) {
        std::string flipped = bytes;
        flipped[i] ^= char(1 << random() % 8);
        // Some bits of the packing say nothing about the level.
        const auto stage = StageFileHandler::ReadFileByData(Text::ToBase64(flipped), true);
        EXPECT_TRUE(!stage || StageFileExporter::ToText(*stage, false) == text) << i;
    }
    for (int i = 0; i < 1000; ++i) {
        // Damage inside a text may leave another level; it must only never break the reader.
        std::string changed = text;
        for (int changes = 0; changes < 3; ++changes)
            changed[random() % changed.size()] = char(random());
        StageFileHandler::ReadFileByData(changed, false);
        std::string noise(random() % 300, ' ');
        std::ranges::generate(noise, [&] { return char(random()); });
        EXPECT_FALSE(StageFileHandler::ReadFileByData(noise, false));
        EXPECT_FALSE(StageFileHandler::ReadFileByData(noise, true));
        EXPECT_FALSE(StageFileHandler::ReadFileByData(Text::ToBase64(noise), true));
    }
}

TEST_F(StageFile, LaterEntriesReplaceEarlierOnes)
{
    const auto stage =
        Read("facility_data: {"
             "drone_data: [{index: 1, block_type: 2}, {index: 1, block_type: 3}],"
             "warp_data: [{srcIndex: 0, srcDirection: 2, dstIndex: 3}, {srcIndex: 1, dstIndex: 3}]},"
             "obstacle_data: {light_obstacles: [{index: 1, type: 13}, {index: 2, type: 12}]},"
             "possible_block_types: [3, 3, 1], mission_data: {type: [1, 6], count: [20]}");
    ASSERT_TRUE(stage);
    EXPECT_EQ(stage->FacilityData->DroneDatas().size(), 1);
    EXPECT_EQ(stage->FacilityData->GetDroneBlockDataAt(1)->BlockType, 3);
    EXPECT_EQ(stage->FacilityData->WarpDatas().size(), 1);
    EXPECT_EQ(stage->ObstacleData->LightObstacles->size(), 1);
    EXPECT_EQ(stage->GetPossibleBlockTypes(), (std::vector<int>{3, 1}));
    EXPECT_EQ(*stage->MissionData->GetItems().Find(6), 0);
}

TEST_F(StageFile, FilesAreNamedAfterTheirLevel)
{
    const StageData stage = *Read("stage_name: 105, turn: 5, gully_data: [{ start_with_water: 1 }]");
    const std::string path = StageFileHandler::WriteFile(stage);
    const auto written = StageFileHandler::ReadFileByFullPath(path + ".txt");
    ASSERT_TRUE(written);
    EXPECT_EQ(written->TurnCount, 5);
    EXPECT_TRUE(written->GullyDataList->front().StartWithWater);
    GameConfig::INGAME_MAP_EDITOR = true;
    EXPECT_TRUE(StageFileHandler::FileExist(105));
    EXPECT_FALSE(StageFileHandler::FileExist(106));
    GameConfig::INGAME_MAP_EDITOR = false;

    for (const char* name : {"", "a/b", "..", "a\\b"}) {
        StageData misnamed = stage;
        misnamed.StageName = name;
        EXPECT_EQ(StageFileHandler::WriteFile(misnamed), "") << name;
    }
    EXPECT_FALSE(StageFileHandler::ReadFileByFullPath(path + "_missing.txt"));
}
