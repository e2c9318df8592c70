#include "puzzle/objects/ThingStage.h"
#include "puzzle/objects/goals/BushBunnyObject.h"
#include "puzzle/objects/goals/HiddenObjectInitiator.h"
#include "puzzle/objects/goals/HiddenVeskoObject.h"
#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/session/MissionBlockManager.h"

using namespace EBlockType;
using namespace EBoardTileType;

// ---- What takes several hits

TEST(Layers, GoOneByOneAndCountOnceHoweverFastTheHitsCome)
{
    constexpr int ICE = MissionData::TYPE_BOARD_TILE_DELTA + ICE_LV_1;
    for (float pause : {0.0f, 0.1f, 1.0f}) {
        ThingStage stage({"1 2 3", "W W"});
        stage.level.BlockDatas[11] = WOOD_LV_5;
        stage.level.BlockDatas[13] = BUSH_LV_5;
        stage.level.BoardDatas[4] = ICE_LV_5;
        stage.Goal(WOOD_LV_1, 2);
        stage.Goal(ICE, 2);
        stage.Restart();
        for (int left = 5; left > 0; --left) {
            EXPECT_EQ(stage.TypesAt({11, 13}), Cells({WOOD_LV_1 + left - 1, BUSH_LV_1 + left - 1}));
            EXPECT_EQ(stage.GroundAt(4), ICE_LV_1 + left - 1);
            EXPECT_EQ(stage.Counted(WOOD_LV_1) + stage.Counted(ICE), 0);
            for (int index : {11, 13, 4})
                stage.Hit(index);
            stage.Run(pause);
        }
        stage.RunUntilSettled();
        EXPECT_EQ(stage.TypesAt({11, 13}), Cells({1, 2}));
        EXPECT_EQ(Cells({stage.GroundAt(4), stage.Shown(WOOD_LV_1), stage.Shown(ICE)}),
                  Cells({NORMAL, 1, 1}));
    }
}

// The level has no crate of its own, so nobody has seen to their effects.
TEST(Crate, ThatADroneHasBroughtKeepsItsCellWhileItBreaks)
{
    ThingStage stage({"1", "2"});
    LayerManager::It().BlockLayer->ChangeBlock(11, WOOD_LV_1);
    stage.Hit(11);
    stage.Run(0.2f);
    EXPECT_TRUE(LayerManager::It().BlockLayer->GetBlockAtOrMovingTo(11));
    stage.RunUntilSettled();
    EXPECT_EQ(stage.TypeAt(11), 1);
}

// ---- Creatures under the ice

TEST(Creature, IsCaughtWithTheLastIceOverIt)
{
    constexpr int KEY = HiddenVeskoObject::MISSION_KEY;
    ThingStage stage({"123"});
    std::fill_n(stage.level.BoardDatas.begin(), 3, ICE_LV_1);
    stage.level.HiddenObjData.AddPredefinedObj({0, EHiddenObjectType::VESKO, 2, 1});
    stage.Goal(KEY, 2);
    stage.Restart();
    stage.Hit(0);
    stage.Hit(2);
    EXPECT_EQ(stage.Counted(KEY), 0);
    stage.Hit(1);
    EXPECT_EQ(Cells({stage.Counted(KEY), stage.Shown(KEY)}), Cells({1, 0}));
    stage.RunUntilSettled();
    EXPECT_EQ(stage.Shown(KEY), 1);
}

TEST(Creature, FindsAPlaceOnTheIceOrGivesUp)
{
    using Size = HiddenObjData::Size;
    const struct {
        Cells ice;
        std::vector<Size> sizes;
        Cells areas;
    } CASES[] = {
        {{0, 1, 2, 3, 4, 5, 6, 7}, {{4, 2}}, {2}},
        {{0, 1, 11, 12}, {{2, 4}, {2, 4}}, {2, 2}},
        {{0, 1, 11}, {{2, 4}, {2, 4}}, {}},
        // Not around the end of a row.
        {{10, 11}, {{2, 1}}, {1}},
        // No search would ever place these.
        {{0, 1, 5, 7, 9, 13}, {{2, 1}, {2, 1}, {2, 1}}, {1, 2}},
        {{0, 2, 4, 6, 8, 10, 12, 14, 16}, {{3, 3}}, {}},
        {{0}, {{3, 3}}, {}},
    };
    const HeardLog log;
    for (const auto& each : CASES) {
        PlainLevel plain;
        for (int index : each.ice)
            plain.level.BoardDatas[index] = ICE_LV_1;
        HiddenObjData& data = plain.level.HiddenObjData;
        data.SetCount(1, int(each.sizes.size()));
        for (Size size : each.sizes)
            data.AddAutoObjectSize(1, size, 1);

        Cells areas, free = each.ice;
        for (const HiddenObjInfo& place : HiddenObjectInitiator::InitHiddenObjects(plain.level)) {
            areas.push_back(place.Width * place.Height);
            for (int index : place.GetOccupiedIndice())
                EXPECT_EQ(std::erase(free, index), 1);
        }
        EXPECT_EQ(areas, each.areas) << each.ice.size();
    }
}

// ---- Bunnies

namespace {
struct BunnyStage : ThingStage {
    /// Bushes of these levels in the first row, with a bunny in the first.
    explicit BunnyStage(const Cells& inLevels)
    {
        for (int index = 0; index < int(inLevels.size()); ++index) {
            level.BoardDatas[index] = NORMAL;
            level.BlockDatas[index] = BUSH_LV_1 + inLevels[index] - 1;
        }
        level.MissionObjectData.Edit().BushBunnyData.Edit().SetExistenceAt(0, true);
        Goal(BUSH_BUNNY, 9);
        Restart();
    }
    BushBunnyController& Bunnies() { return *MissionBlockManager::It().BushBunnyController(); }
    BushBunnyObject& Bunny() { return *Bunnies().Bunnies().at(0); }
    void Move(const Cells& inRemoved = {})
    {
        Pass();
        MissionBlockManager::It().OnBlockMatched(inRemoved);
    }
};
} // namespace

TEST(Bunny, RunsToTheThickestBushInReach)
{
    const struct {
        Cells levels, removed;
        int ends;
    } CASES[] = {
        {{1, 1, 3, 5}, {}, 2},
        {{1, 4, 3}, {}, 1},
        {{1, 1, 3}, {2}, 1},
        {{1, 1, 3}, {1}, 0},
        // One that hides doesn't run.
        {{2, 5}, {}, 0},
    };
    for (const auto& each : CASES) {
        BunnyStage stage(each.levels);
        stage.Move(each.removed);
        stage.Run(1.5f);
        EXPECT_EQ(stage.Bunny().Index, each.ends);
        EXPECT_EQ(stage.Bunny().sceneObject().IsActive(), each.levels[each.ends] == 1);
    }
}

TEST(Bunny, ComesOutOfAThinBushAndIsCaughtWithIt)
{
    BunnyStage stage({2, 3});
    stage.Hit(0);
    stage.RunUntilSettled();
    EXPECT_TRUE(stage.Bunny().sceneObject().IsActive());

    // A bunny is caught also on its way.
    stage.Move();
    stage.Run(0.1f);
    stage.Hit(0);
    EXPECT_EQ(Cells({stage.Counted(BUSH_BUNNY), stage.Shown(BUSH_BUNNY)}), Cells({1, 0}));
    stage.RunUntilSettled();
    EXPECT_EQ(stage.Shown(BUSH_BUNNY), 1);
    EXPECT_TRUE(stage.Bunnies().Bunnies().empty());
}

// Else nobody could ever catch it.
TEST(Bunny, IsCaughtWhenItsBushSinksOrGivesWayToADronesBlock)
{
    BunnyStage stage({2, 2});
    stage.level.MissionObjectData.Edit().BushBunnyData.Edit().SetExistenceAt(1, true);
    stage.Gully({0});
    stage.Rain(20, 20);
    stage.Restart();
    stage.Pass();
    stage.RunUntilSettled();
    EXPECT_EQ(stage.Shown(BUSH_BUNNY), 1);
    LayerManager::It().BlockLayer->ChangeBlock(1, NORMAL_RED);
    EXPECT_EQ(stage.Counted(BUSH_BUNNY), 2);
}

// It shows there as soon as its bush gets thin, and is caught with it.
TEST(Bunny, IsCarriedOnWithItsBush)
{
    const struct {
        Cells way;
        bool isCircular;
        int level, ends;
    } CASES[] = {
        {{0, 1, 2}, false, 1, 1},
        {{2, 1, 0}, false, 2, 2},
        {{1, 12, 11, 0}, true, 1, 1},
        {{0, 1, 12, 11}, true, 2, 1},
    };
    for (const auto& each : CASES) {
        BunnyStage stage({each.level});
        stage.Waterway(each.way, each.isCircular);
        stage.Restart();
        stage.Pass();
        stage.RunUntilSettled();
        ASSERT_EQ(stage.TypeAt(each.ends), BUSH_LV_1 + each.level - 1);
        for (int hit = each.level; hit > 0; --hit) {
            stage.Hit(each.ends);
            stage.Run(1);
        }
        EXPECT_EQ(stage.Counted(BUSH_BUNNY), 1);
    }
}

// In the middle of its run it would find no bush, and count as caught.
TEST(Bunny, IsCarriedOnAfterItsRun)
{
    BunnyStage stage({1, 1, 3});
    stage.Waterway({0, 1, 2, 3});
    stage.Restart();
    stage.Move();
    stage.RunUntilSettled();
    EXPECT_EQ(stage.Counted(BUSH_BUNNY), 0);
    EXPECT_EQ(stage.Bunny().Index, 3);
}

TEST(Bunny, NoMoreThanBushes)
{
    BunnyStage stage({1, 2, 3});
    stage.level.MissionObjectData.Edit().BushBunnyData.Edit().SetRandomSettingValue(7);
    stage.Restart();
    EXPECT_TRUE(std::ranges::is_permutation(stage.Bunnies().BunnyIndice(), Cells({0, 1, 2})));
}

// ---- Popcorn

TEST(PopcornMachine, ThrowsWithEveryThirdHitWhatFindsACell)
{
    for (const auto& [batch, thrown] : {std::pair(2, 2), {5, 3}, {0, 0}}) {
        ThingStage stage({"1 2 3 4 5 W"});
        stage.level.BlockDatas[0] = POPCORN_MACHINE;
        stage.level.MissionObjectData.Edit().PopcornMachineDatas.Edit() = {{0, batch}};
        stage.Pretzel(8, EObstacleType::PRETZEL_LV_1);
        stage.Goal(2, 9);
        // The second run gets the machine of the first, with its batch under way.
        for (int run = 0; run < 2; ++run) {
            stage.Restart();
            for (int hit = 0; hit < 3; ++hit) {
                stage.RunUntilSettled();
                EXPECT_EQ(LiveBoard::It().GetCurrentBlockCount(POPCORN), 0);
                stage.Hit(0);
            }
            stage.Run(0.5f);
            EXPECT_EQ(BlockTouchManager::It().CheckTouchable(), batch == 0);
        }
        stage.RunUntilSettled();
        EXPECT_EQ(LiveBoard::It().GetCurrentBlockCount(POPCORN), thrown);
        EXPECT_EQ(stage.Counted(2), 0);
    }
}

// ---- Bears

TEST(Bear, FallsThroughAWarpToItsSignAndFliesHome)
{
    ThingStage stage({"1", "", "2"});
    stage.level.BlockDatas[0] = TRIGGER_POKKO;
    stage.level.TriggerData.Edit().SetTriggerType(22, ETriggerType::PINK_BLOCK_DEST);
    stage.Warp(0, 11);
    stage.Goal(TRIGGER_BRUMBLE, 2);
    stage.Restart();
    stage.Hit(0);
    stage.Hit(22);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.Shown(TRIGGER_BRUMBLE), 1);
    EXPECT_EQ(stage.TypesAt({0, 22}), Cells({-1, -1}));
}
