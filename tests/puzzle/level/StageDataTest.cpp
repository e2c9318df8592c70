#include "puzzle/level/StageData.h"
#include "puzzle/cells/EDirection.h"
#include <gtest/gtest.h>

// What the level lacks is found out once: a colour that became possible later is still drawn.
TEST(StageData, ImpossibleColours)
{
    StageData stage;
    for (int colour = 1; colour <= 5; ++colour)
        stage.AddPossibleBlockType(colour);
    std::vector<int> seen(8);
    ++seen[stage.GetImpossibleBlockTypeByRandom()];
    stage.AddPossibleBlockType(6);
    for (int i = 0; i < 100; ++i)
        ++seen[stage.GetImpossibleBlockTypeByRandom()];
    EXPECT_EQ(seen[6] + seen[7], 101);
    EXPECT_GT(seen[6], 0);

    StageData full;
    for (int colour = 1; colour <= 7; ++colour)
        full.AddPossibleBlockType(colour);
    EXPECT_EQ(full.GetImpossibleBlockTypeByRandom(), -1);
}

TEST(StageData, DefaultSpawnersStandAboveEachColumn)
{
    StageData stage;
    stage.SetDefaultBlockPlant();
    EXPECT_EQ(stage.BlockPlantData->size(), 11);
    EXPECT_NE(stage.GetBlockPlantDataByGravityAt(1010, EDirection::BOTTOM), nullptr);
    EXPECT_EQ(stage.GetBlockPlantDataByGravityAt(1010, EDirection::TOP), nullptr);

    StageData withOne;
    withOne.AddBlockPlantData({.Index = 5});
    withOne.SetDefaultBlockPlant();
    EXPECT_EQ(withOne.BlockPlantData->size(), 1);
}

// The editor's next level is written with the same parts as the one before.
TEST(StageData, ClearedKeepsItsCellsAndItsPartsEmpty)
{
    StageData stage;
    stage.BoardDatas = {1, 0};
    stage.MissionData.Edit().SetMaxBlockCount(301, 2);
    stage.AddBlockPlantData({.Index = 5});
    stage.Clear();
    EXPECT_EQ(stage.BoardDatas.size(), 2);
    EXPECT_TRUE(stage.MissionData && stage.MissionData->MaxBlockCount && stage.BlockPlantData);
    EXPECT_TRUE(stage.MissionData->MaxBlockCount->empty() && stage.BlockPlantData->empty());
    EXPECT_FALSE(stage.WeatherData);
}

TEST(MissionData, BearsCountAsOne)
{
    MissionData goals;
    goals.SetCollectItem(303, 2);
    EXPECT_FALSE(goals.IsMissionType(303));
    goals.SetCollectItem(301, 2);
    EXPECT_TRUE(goals.IsMissionType(303));
    goals.SetCollectItem(301, 0);
    EXPECT_FALSE(goals.IsMissionType(301));
}

TEST(WeatherData, RainFollowsTheMovesThatAreLeft)
{
    for (const WeatherData::Span span : {WeatherData::Span{10, 5}, WeatherData::Span{5, 10}}) {
        WeatherData weather{{span}};
        const std::pair<int, bool> CASES[] = {{11, false}, {10, true}, {5, true}, {4, false}};
        for (const auto& [left, isRaining] : CASES)
            EXPECT_EQ(weather.IsRainingOn(left), isRaining) << left;
        EXPECT_TRUE(weather.IsRainStartingTurn(10) && weather.IsRainEndingTurn(4));
    }
}

TEST(WaterwayData, WaterComesAndGoes)
{
    WaterwayData way(1), loop(2);
    way.Way = loop.Way = {12, 13, 24, 23};
    loop.IsCircularWay = true;
    const auto expect = [](const WaterwayData& inWay, int inIndex, int inIn, int inOut) {
        const auto [in, out] = inWay.GetCenterDirectionAt(inIndex);
        EXPECT_EQ(in, inIn) << inIndex;
        EXPECT_EQ(out, inOut) << inIndex;
    };
    expect(loop, 12, EDirection::TOP, EDirection::RIGHT);
    expect(way, 12, EDirection::NONE, EDirection::RIGHT);
    expect(way, 23, EDirection::LEFT, EDirection::NONE);
    expect(way, 0, EDirection::NONE, EDirection::NONE);
}

TEST(HiddenObjData, ReadingAddsToWhatIsThere)
{
    HiddenObjData edited;
    edited.AddHiddenObject(1);
    edited.AddPredefinedObj({.Index = 4, .Type = 1, .Width = 1, .Height = 2});
    edited.AddIndiceUnableToPut(1, "5,6");

    HiddenObjData read;
    read.Import(edited.Export());
    EXPECT_EQ(read.Export(), edited.Export());
    EXPECT_FALSE(read.HasAutoData());
    read.Import(edited.Export());
    EXPECT_EQ(read.GetHiddenObjectType(), std::vector<int>{1});
    EXPECT_EQ(read.GetIndiceNotToPut(1), (std::vector<int>{5, 6}));
    EXPECT_EQ(read.GetPredefinedObjects(1).size(), 2u);
    read.Import(Json::Array().Add(Json::Object().Set("type", 1).Set("auto_setting_count", 0)));
    EXPECT_TRUE(read.HasAutoData());
}
