#include "puzzle/board/ObstacleLayer.h"
#include "puzzle/objects/ThingStage.h"
#include "puzzle/objects/WeatherManager.h"
#include "puzzle/objects/water/FloatingObjectManager.h"
#include "puzzle/objects/water/GullyPainter.h"
#include "puzzle/objects/water/WayShapePainter.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/effects/WeatherEffector.h"
#include "puzzle/rules/UnslidableBlockManager.h"
#include "puzzle/session/BlockTouchManager.h"

using namespace EBlockType;
using namespace EBoardTileType;

// ---- Waterways

TEST(Waterway, CarriesAllOneCellOnAfterEachMove)
{
    const struct {
        Cells way;
        bool isCircular;
        Cells before, after;
    } CASES[] = {
        {{0, 1}, false, {1, 2}, {2, 1}},
        {{0, 1, 2}, false, {1, -1, 3}, {3, 1, -1}},
        {{0, 1, 2}, false, {1, 2, -1}, {-1, 1, 2}},
        {{0, 1, 12, 11}, true, {1, 2, WOOD_LV_1, 4}, {4, 1, 2, WOOD_LV_1}},
        // All its reports come at once.
        {{0, 1, 12, 11}, true, {-1, -1, -1, -1}, {-1, -1, -1, -1}},
    };
    for (const auto& each : CASES) {
        ThingStage stage;
        stage.Waterway(each.way, each.isCircular);
        for (size_t i = 0; i < each.way.size(); ++i) {
            stage.level.BlockDatas[each.way[i]] = each.before[i];
            stage.level.SetFloatingObjectAt(each.way[i], each.before[i] > 0);
        }
        stage.Restart();
        stage.Hit(50);
        stage.RunUntilSettled();
        EXPECT_EQ(stage.TypesAt(each.way), each.before) << "no move was spent";

        stage.Pass();
        stage.RunUntilSettled();
        EXPECT_EQ(stage.TypesAt(each.way), each.after);
        for (size_t i = 0; i < each.way.size(); ++i) {
            EXPECT_EQ(FloatingObjectManager::It().IsEmptyAt(each.way[i]), each.after[i] < 0);
            EXPECT_EQ(UnslidableBlockManager::It().HasBlockAt(each.way[i]), each.after[i] == WOOD_LV_1);
        }
    }
}

TEST(Waterway, CarriesPretzelsAndBringsMatchesTogether)
{
    ThingStage stage({"12341  11", "         "});
    stage.Waterway({0, 1, 2});
    stage.Waterway({4, 5, 6});
    stage.level.BlockDatas[5] = 1;
    stage.level.BlockDatas[4] = stage.level.BlockDatas[6] = 2;
    stage.Pretzel(2, EObstacleType::PRETZEL_LV_1);
    stage.Restart();
    stage.Pass();
    stage.RunUntilSettled();
    EXPECT_TRUE(LayerManager::It().ObstacleLayer->HasPretzelAt(0));
    EXPECT_FALSE(LayerManager::It().ObstacleLayer->HasPretzelAt(2));
    EXPECT_EQ(stage.TypesAt({6, 7, 8}), Cells({-1, -1, -1}));
}

TEST(Waterway, BringsABearHomeAlsoUnderAPretzel)
{
    ThingStage stage({"12"});
    stage.Waterway({0, 1});
    stage.level.BlockDatas[0] = TRIGGER_BRUMBLE;
    stage.Pretzel(0, EObstacleType::PRETZEL_LV_2);
    stage.level.TriggerData.Edit().SetTriggerType(1, ETriggerType::PINK_BLOCK_DEST);
    stage.Goal(TRIGGER_BRUMBLE, 2);
    stage.Restart();
    stage.Pass();
    stage.RunUntilSettled();
    EXPECT_EQ(stage.Counted(TRIGGER_BRUMBLE), 1);
    EXPECT_FALSE(LayerManager::It().ObstacleLayer->HasPretzelAt(1)) << "over an empty pad";
}

// A block that fell onto the waterway during the step would stay there as a picture that no cell knows of.
TEST(Waterway, HoldsTheBoardWhileItSteps)
{
    ThingStage stage({"12", "34"});
    stage.Waterway({11, 12});
    stage.Restart();
    stage.Pass();
    stage.Run(0.2f);
    EXPECT_FALSE(BlockStableJudge::CheckStable(true));
    EXPECT_FALSE(BlockTouchManager::It().CheckTouchable());
    stage.Hit(11);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.TypesAt({0, 1, 11, 12}), Cells({1, 2, 4, 3}));
    EXPECT_TRUE(BlockTouchManager::It().CheckTouchable());
}

// ---- Rain

TEST(Rain, FillsAndDrainsWhatDependsOnIt)
{
    ThingStage stage({"1 2", "1 2 34 56"});
    stage.Gully({11});
    stage.Waterway({13, 14}, false, true);
    stage.Waterway({15, 16});
    stage.Gully({18, 19}, true);
    stage.level.BlockDatas[14] = RANDOM;
    stage.Rain(18, 19);
    stage.Restart();
    const Cells water = {11, 13, 14, 15, 16, 18, 19};
    EXPECT_EQ(stage.TypesAt(water), Cells({-1, -1, -1, 3, 4, 5, 6}));

    stage.Pass();
    stage.RunUntilSettled();
    EXPECT_TRUE(LayerManager::It().EffectLayer->WeatherEffector()->IsRaining());
    EXPECT_EQ(stage.GroundAt(11), WATER_GULLY_START);
    EXPECT_EQ(stage.TypesAt(water), Cells({1, -1, 2, 4, 3, 5, 6}));

    for (int move = 0; move < 2; ++move) {
        stage.Pass();
        stage.RunUntilSettled();
    }
    EXPECT_FALSE(LayerManager::It().EffectLayer->WeatherEffector()->IsRaining());
    EXPECT_EQ(stage.GroundAt(11), GULLY_START);
    EXPECT_EQ(stage.TypesAt(water), Cells({-1, -1, -1, 4, 3, 5, 6}));
}

// A continue leaps from 0 to 5 moves; the stage has no channel, so the change takes its own time.
TEST(Rain, ChangesAlsoWhenItsMoveIsSkipped)
{
    ThingStage stage;
    stage.Rain(7, 3);
    stage.Restart();
    for (const auto& [moves, isRaining] : {std::pair(5, true), {4, true}, {1, false}, {6, true}}) {
        MissionManager::It().SetRemainTurn(moves + 1);
        stage.Pass();
        stage.RunUntilSettled();
        EXPECT_EQ(LayerManager::It().EffectLayer->WeatherEffector()->IsRaining(), isRaining) << moves;
        EXPECT_FALSE(WeatherManager::It().Process());
    }
}

TEST(Rain, AtTheStartFloatsThePadsOfGullies)
{
    ThingStage stage({"12"});
    stage.Gully({0, 1});
    stage.Rain(20, 10);
    stage.Restart();
    EXPECT_EQ(stage.TypesAt({0, 1}), Cells({1, 2}));
}

TEST(Rain, TakesAPretzelDownWithItsBlock)
{
    ThingStage stage({"12"});
    stage.level.AddBlockPlantData({.Index = 1000, .Gravity = EDirection::BOTTOM});
    stage.Gully({0});
    stage.Pretzel(0, EObstacleType::PRETZEL_LV_2);
    stage.Rain(20, 20);
    stage.Rain(18, 18);
    stage.Restart();
    EXPECT_TRUE(LayerManager::It().ObstacleLayer->HasPretzelAt(0));
    for (const bool isWet : {false, true}) {
        stage.Pass();
        stage.RunUntilSettled();
        EXPECT_FALSE(LayerManager::It().ObstacleLayer->HasPretzelAt(0));
        EXPECT_EQ(stage.TypeAt(0) > 0, isWet);
    }
}

TEST(Rain, SendsAnotherBearForOneThatSinks)
{
    ThingStage stage({"1 2"});
    stage.level.SetDefaultBlockPlant();
    stage.level.AddBlockPlantData({.Index = 1002, .Gravity = EDirection::BOTTOM});
    stage.level.BlockDatas[0] = TRIGGER_BRUMBLE;
    stage.Goal(TRIGGER_BRUMBLE, 1);
    stage.level.MissionData.Edit().SetMaxBlockCount(TRIGGER_BRUMBLE, 1);
    stage.Gully({0});
    stage.Rain(20, 20);
    stage.Restart();
    stage.Pass();
    stage.RunUntilSettled();
    EXPECT_EQ(stage.TypeAt(0), -1);
    EXPECT_EQ(stage.Counted(TRIGGER_BRUMBLE), 0);

    stage.Pass();
    stage.Hit(2);
    stage.RunUntilSettled();
    EXPECT_TRUE(EBlockTypeUtil::IsTriggerBlock(stage.TypeAt(2)));
}

// ---- The sea

TEST(Sea, RunsFromSealToSealAndLeavesAShore)
{
    ThingStage stage({"123456"});
    stage.level.BoardDatas[0] = SEAL_SEA_START;
    stage.level.BoardDatas[1] = SEAL_SHORELINE;
    stage.level.BlockDatas[2] = stage.level.BlockDatas[3] = SEAL;
    stage.Goal(SEAL, 5);
    stage.Restart();
    stage.Hit(1);
    stage.Run(0.3f);
    EXPECT_EQ(stage.Counted(SEAL), 1);
    stage.Run(0.3f);
    EXPECT_EQ(stage.Counted(SEAL), 2);
    EXPECT_EQ(stage.Shown(SEAL), 0);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.Shown(SEAL), 2);
    EXPECT_EQ(stage.TypesAt({2, 3}), Cells({-1, -1}));
    EXPECT_EQ(Cells({stage.GroundAt(1), stage.GroundAt(3), stage.GroundAt(4), stage.GroundAt(5)}),
              Cells({SEAL_SEA_START, SEAL_SEA_START, SEAL_SHORELINE, NORMAL}));
}

TEST(Sea, IsKeptOffByCratesAndPretzels)
{
    ThingStage stage({"1W3"});
    stage.level.BoardDatas[0] = SEAL_SEA_START;
    stage.level.BoardDatas[1] = stage.level.BoardDatas[2] = SEAL_SHORELINE;
    stage.Pretzel(2, EObstacleType::PRETZEL_LV_1);
    stage.Restart();
    stage.Hit(1);
    stage.Hit(2);
    stage.RunUntilSettled();
    EXPECT_EQ(Cells({stage.GroundAt(1), stage.GroundAt(2)}), Cells({SEAL_SHORELINE, SEAL_SHORELINE}));
}

// ---- Shapes

TEST(WayShapes, FollowTheOrderOfAWaterway)
{
    const struct {
        Cells way;
        bool isCircular;
        std::vector<std::pair<int, float>> shapes;
    } CASES[] = {
        {{0, 1}, false, {{21, 0}, {21, 180}}},
        {{0, 1}, true, {{21, 0}, {21, 180}}},
        {{0, 11, 22}, false, {{21, -90}, {23, 90}, {21, 90}}},
        {{0, 1, 12, 11}, true, {{22, 90}, {22, 0}, {22, -90}, {22, 180}}},
        {{0, 11, 12, 1}, true, {{22, 90}, {22, 180}, {22, -90}, {22, 0}}},
    };
    const PlainLevel level;
    for (const auto& each : CASES)
        for (int i = 0; i < int(each.way.size()); ++i) {
            const auto [type, rotation] =
                WayShapePainter::DrawFlowingWay(i, each.way, WATER_CURVE, each.isCircular);
            EXPECT_EQ(std::pair(type, rotation), each.shapes[i]) << each.way[1] << ", " << i;
        }
    EXPECT_EQ(WayShapePainter::DrawFlowingWay(0, {0, 1}, NORMAL, false).type, -1);
}

// Whatever the neighbours, the turned picture is open towards them and nowhere else.
TEST(WayShapes, OfStandingWaterOpenTowardsTheirNeighbours)
{
    // Counter-clockwise from the right.
    constexpr int CENTRE = 49, NEIGHBOURS[] = {50, 38, 48, 60};
    constexpr int OPEN[] = {0b0001, 0b1100, 0b0101, 0b0111, 0b1111, 0};
    const PlainLevel level;
    for (int sides = 0; sides < 16; ++sides) {
        Cells gully;
        for (int side = 0; side < 4; ++side)
            if (sides >> side & 1)
                gully.push_back(NEIGHBOURS[side]);
        const auto shape = WayShapePainter::DrawStaticWay(CENTRE, gully, WATER_GULLY_START);
        const int turned = OPEN[shape.type - GULLY_START] << (int(shape.rotation) / 90 + 4) % 4;
        EXPECT_EQ((turned | turned >> 4) & 15, sides);
        EXPECT_EQ(shape.rightTop, (sides & 0b0011) == 0b0011);
    }
    EXPECT_FALSE(WayShapePainter::DrawStaticWay(CENTRE, {50, 38, 39}, GULLY_START).rightTop);
}

TEST(WayShapes, AGullyIsFoundByItsKindOfGround)
{
    PlainLevel plain;
    for (int index : {0, 1, 12, 24})
        plain.level.BoardDatas[index] = GULLY_START;
    plain.level.BoardDatas[2] = GULLY_CURVE;
    plain.Begin();
    EXPECT_EQ(StaticWayFinder::Detect(0), Cells({0, 1, 12}));
    EXPECT_EQ(StaticWayFinder::Detect(50), Cells({50}));
    EXPECT_EQ(StaticWayFinder::Detect(-1), Cells());
}
