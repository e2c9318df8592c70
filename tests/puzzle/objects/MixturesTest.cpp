#include "LongRun.h"
#include "base/Kept.h"
#include "base/Lists.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/items/LastbloopController.h"
#include "puzzle/items/cleaner/RobotCleanerManager.h"
#include "puzzle/objects/FacilityManager.h"
#include "puzzle/objects/ThingStage.h"
#include "puzzle/objects/water/FloatingObject.h"
#include "puzzle/objects/water/SealSeaController.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/rules/UnslidableBlockManager.h"
#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/sliding/BlockSlidingManager.h"
#include "puzzle/testing/AutoPlayManager.h"
#include <iomanip>
#include <random>

using namespace EBlockType;
using namespace EBoardTileType;

namespace {
// ---- What must always hold

/// Blocks under a layer that are neither in the table nor on their way out.
void ExpectNoGhosts()
{
    for (const Ref<Block>& block : LayerManager::It().BlockLayer->sceneObject().GetComponentsBelow<Block>())
        EXPECT_TRUE(block->IsRemoving || ThingStage::At(block->Index) == block)
            << "a ghost of kind " << block->Type << " at " << block->Index;
}

void ExpectSettledBoardIsSound()
{
    ExpectNoGhosts();
    CellSet pads;
    for (const auto& pad :
         LayerManager::It().BoardLayer->sceneObject().GetComponentsBelow<FloatingObject>()) {
        EXPECT_FALSE(pads[pad->Index]) << "two pads at " << pad->Index;
        pads[pad->Index] = true;
    }
    for (int index = 0; index < CELL_COUNT; ++index) {
        const Ref<Block> block = ThingStage::At(index);
        EXPECT_EQ(UnslidableBlockManager::It().HasBlockAt(index),
                  block && !EBlockTypeUtil::IsSlidableBlock(block->Type))
            << "kind " << ThingStage::TypeAt(index) << " at " << index;
        if (!block)
            continue;
        EXPECT_EQ(block->Index, index);
        EXPECT_TRUE(block->sceneObject().IsActive()) << index;
        // One that has refused a swap may still be shaking.
        const Vec2 off = block->transform().LocalPosition().XY() - Coordinate::ToBlockPosition(index);
        EXPECT_LT(std::abs(off.x) + std::abs(off.y), 12) << "kind " << block->Type << " at " << index;
    }
}

void ExpectNoBlockTwice()
{
    std::vector<const Block*> blocks;
    for (int index = 0; index < CELL_COUNT; ++index)
        if (const Ref<Block> block = ThingStage::At(index))
            blocks.push_back(block.Get());
    std::ranges::sort(blocks);
    EXPECT_TRUE(std::ranges::adjacent_find(blocks) == blocks.end());
}

/// The board, its ground and its counts.
Cells Everything()
{
    Cells all = {MissionManager::It().RemainTurn()};
    for (int index = 0; index < CELL_COUNT; ++index)
        all.insert(all.end(), {ThingStage::TypeAt(index), ThingStage::GroundAt(index)});
    for (int key : MissionManager::It().GetMissionItemTypes())
        all.insert(all.end(), {ThingStage::Counted(key), ThingStage::Shown(key)});
    return all;
}

/// For a board that doesn't come to rest: what it shows, and what keeps it busy.
std::string WhoIsBusy(const ThingStage& inStage)
{
    const BlockSlidingManager& sliding = BlockSlidingManager::It();
    std::ostringstream text;
    for (int row = 0; const std::string& blocks : inStage.Blocks()) {
        text << blocks << ' ';
        for (int column = 0; column < COLUMN_COUNT; ++column)
            text << std::setw(3) << inStage.GroundAt(row * COLUMN_COUNT + column);
        text << '\n', ++row;
    }
    for (const WarpData& warp : inStage.level.FacilityData->WarpDatas())
        text << "warp " << warp.SrcIndex << " to " << warp.DstIndex << '\n';
    for (const Ref<Block>& block : LayerManager::It().BlockLayer->sceneObject().GetComponentsBelow<Block>())
        for (const auto& [isSo, state] : {std::pair{block->IsSliding(), "slides"},
                                          {sliding.IsWatingBlock(*block), "waits"},
                                          {block->IsRemoving, "leaves"},
                                          {block->IsGettingAttack, "is hit"},
                                          {block->IsCreatingSpecial, "is in the making"}})
            if (isSo)
                text << "kind " << block->Type << " at " << block->Index << ' ' << state << '\n';
    text << "stopped " << sliding.IsAllStopped() << ", removing "
         << BlockRemovalManager::It().HasRemovingBlock() << ", drone "
         << FacilityManager::It().HasFlyingDrone() << ", goals shown "
         << MissionManager::It().CheckMissionCountSynced() << ", judge looks "
         << BlockStableJudge::It().IsLooking() << ", at rest " << BlockStableJudge::CheckStable(false)
         << BlockStableJudge::CheckStable(true);
    return text.str();
}

// ---- A level of everything, by chance

void Mix(ThingStage& ioStage, int inSeed)
{
    std::mt19937 chance(inSeed);
    const auto below = [&](int inEnd) { return int(chance() % inEnd); };
    StageData& level = ioStage.level;

    GameConfig::INGAME_MAP_EDITOR = true;
    level = StageData("mixed");
    GameConfig::INGAME_MAP_EDITOR = false;
    for (int colour = 1, last = 4 + below(2); colour <= last; ++colour)
        level.AddPossibleBlockType(colour);
    level.SetDefaultBlockPlant();
    level.TurnCount = 60;
    ioStage.Goal(NORMAL_7, 99);
    for (int key :
         {int(WOOD_LV_1), int(BUSH_BUNNY), int(SEAL), int(POPCORN), int(TRIGGER_BRUMBLE), 10011, 100001, 1})
        if (below(2))
            ioStage.Goal(key, 1 + below(8));
    level.MissionData.Edit().SetMaxBlockCount(TRIGGER_BRUMBLE, 2);
    for (int from = 59 - below(3); from > 40 && inSeed % 4; from -= 4 + below(3))
        ioStage.Rain(from + below(2), from - below(3));

    const auto isPlain = [&](int inIndex) { return level.GetBoardDataAt(inIndex) == NORMAL; };
    const auto walk = [&] {
        Cells cells;
        for (int index = below(CELL_COUNT), steps = 0; steps < 9; ++steps) {
            if (isPlain(index) && !Lists::Has(cells, index))
                cells.push_back(index);
            if (!cells.empty())
                index = IndexUtil::GetIndexByDirection(cells.back(), 2 * below(4));
        }
        return cells;
    };
    for (int holes = below(6); holes > 0; --holes)
        level.BoardDatas[11 + below(77)] = NOT_EXIST;
    for (int channels = below(5); channels > 0; --channels) {
        const Cells cells = walk();
        if (cells.size() < 2)
            continue;
        if (below(3))
            ioStage.Waterway(cells, IndexUtil::IsCrossAdjacentIndex(cells.front(), cells.back()), below(2));
        else
            ioStage.Gully(cells, below(3) == 0);
        if (below(2))
            level.SetFloatingObjectAt(cells[1], EFloatingObjectType::NOT_DEFINED);
    }
    for (int index : walk())
        level.BoardDatas[index] = below(3) ? SEAL_SHORELINE : SEAL_SEA_START;
    for (int patches = below(4); patches > 0; --patches)
        for (int index : walk())
            level.BoardDatas[index] = ICE_LV_1 + below(5) * below(2);

    Cells gaps, ground;
    for (int index = 0; index < CELL_COUNT; ++index)
        (level.BoardDatas[index] ? ground : gaps).push_back(index);
    const auto anyCell = [&] { return ground[below(int(ground.size()))]; };
    // Warps lead to the right, and so never in a circle.
    for (int gap : gaps)
        if (const int other = gaps[below(int(gaps.size()))];
            other % 11 > gap % 11 && level.BoardDatas[gap - 11] && level.BoardDatas[other + 11])
            ioStage.Warp(gap - 11, other);
    for (int index = 0; index + 1 < CELL_COUNT; index += 2)
        if (IndexUtil::IsSameRow(index, index + 1) && level.BoardDatas[index] == ICE_LV_1 &&
            level.BoardDatas[index + 1] == ICE_LV_1)
            level.HiddenObjData.AddPredefinedObj({index, EHiddenObjectType::VESKO, 2, 1});

    constexpr int THINGS[] = {WOOD_LV_1,
                              WOOD_LV_1 + 1,
                              WOOD_LV_5,
                              BUSH_LV_1,
                              BUSH_LV_1,
                              BUSH_LV_1 + 1,
                              SEAL,
                              POPCORN,
                              POPCORN_MACHINE,
                              POPCORN_MACHINE,
                              TRIGGER_BRUMBLE,
                              SPECIAL_MATCH_4_H,
                              SPECIAL_MATCH_LT,
                              SPECIAL_RAINBOW,
                              SPECIAL_CROSS};
    const auto anyThing = [&] { return THINGS[below(int(std::size(THINGS)))]; };
    for (int things = 4 + below(14); things > 0; --things)
        level.BlockDatas[anyCell()] = anyThing();
    for (int index : walk())
        level.BlockDatas[index] = below(2) ? BUSH_LV_1 + below(2) : RANDOM;
    level.MissionObjectData.Edit().BushBunnyData.Edit().SetRandomSettingValue(below(5));
    for (int drones = below(5); drones > 0; --drones)
        ioStage.Drone({anyCell(), 1 + below(4), 1 + below(9), anyCell(),
                       below(2) ? anyThing() : SPECIAL_MATCH_4_V, below(2)});
    for (int pretzels = below(8); pretzels > 0; --pretzels)
        ioStage.Pretzel(anyCell(), EObstacleType::PRETZEL_LV_1 + below(2));
    for (int signs = 0; signs < 8; ++signs)
        level.TriggerData.Edit().SetTriggerType(anyCell(), ETriggerType::PINK_BLOCK_DEST);

    // Every third is a later stage: a gauge that fills fast, items on the board, and blocks that fall
    // elsewhere.
    if (inSeed % 3)
        return;
    MissionManager::It().StageId = "STAGE_30";
    level.RobotCleanerMaxValue = 0.3f;
    for (int item : {SPECIAL_CLEANER, SPECIAL_CLEANER, SPECIAL_CRABOO, SPECIAL_SKUNK})
        level.BlockDatas[anyCell()] = item;
    const int gravity = 2 * below(4);
    level.GravityDatas.assign(CELL_COUNT, gravity);
    level.BlockPlantData.Clear();
    for (int index = 0; index < CELL_COUNT; ++index)
        if (const int before = IndexUtil::GetPlantIndexByDirection(index, gravity); !IsCell(before))
            level.AddBlockPlantData({.Index = before, .Gravity = gravity});
    for (int fences = below(8); fences > 0; --fences)
        if (const Cells cells = walk(); cells.size() >= 2)
            level.ObstacleData.Edit().AddStickData(cells[0], cells[1], EObstacleType::DEFAULT_STICK);
}

/// Streams that turn and end anywhere, two cells wide here and there, and warps of all sides.
void Twist(StageData& ioLevel, int inSeed)
{
    std::mt19937 chance(inSeed);
    const auto below = [&](int inEnd) { return int(chance() % inEnd); };
    for (int streams = 2 + below(6); streams > 0; --streams) {
        int way = 2 * below(4);
        for (int at = below(CELL_COUNT), steps = 3 + below(14); at >= 0 && steps > 0; --steps) {
            const int beside = IndexUtil::GetIndexByDirection(at, (way + 2) % EDirection::COUNT);
            if (below(2))
                ioLevel.SetGravityDataAt(beside, way);
            ioLevel.SetGravityDataAt(at, steps > 1 ? way : way + EDirection::END_POINT_DELTA);
            at = IndexUtil::GetIndexByDirection(at, way);
            way = (way + (below(4) ? 0 : 2 + 4 * below(2))) % EDirection::COUNT;
        }
    }
    for (int tries = 0; tries < 30; ++tries)
        ioLevel.FacilityData.Edit().AddWarpData({below(CELL_COUNT), below(CELL_COUNT), below(4), below(4)});
}

/// A hasty player, who doesn't wait for the board to settle, and has an axe.
void PlayHastily(ThingStage& ioStage, int inFrames)
{
    constexpr int LONGEST_MOVE = 60 * 60;
    for (int frame = 0, waited = 0; frame < inFrames || waited > 0; ++frame) {
        FrameLoop::Step();
        ExpectNoBlockTwice();
        if (MissionPanel::It().IsCovered() || testing::Test::HasFailure())
            return;
        const bool isSettled = BlockStableJudge::It().IsStable() && BlockStableJudge::CheckStable(true);
        waited = isSettled ? 0 : waited + 1;
        ASSERT_LT(waited, inFrames + LONGEST_MOVE) << "The board doesn't settle.\n" << WhoIsBusy(ioStage);
        // A move of the last frame would only begin after it.
        if (frame + 1 >= inFrames || Random::Int(0, isSettled ? 8 : 70) ||
            !BlockTouchManager::It().CheckTouchable())
            continue;
        if (isSettled)
            ExpectSettledBoardIsSound();
        const int index = Random::Int(0, CELL_COUNT), deed = Random::Int(0, 6);
        if (deed == 0 && ioStage.At(index) && EBlockTypeUtil::IsRemovableByRemoveItem(ioStage.TypeAt(index)))
            ioStage.Hit(index);
        else if (const TypeMap types = LiveBoard::It().GetCurrentBlockTypeStatus();
                 deed == 2 && std::ranges::count(types, SPECIAL_CLEANER))
            Finger::Drag(int(std::ranges::find(types, SPECIAL_CLEANER) - types.begin()),
                         {Random::Float(-99, 99), Random::Float(-99, 99)});
        else if (deed == 1)
            Finger::Drag(index, {66, 0});
        else
            Finger::MakeBestMove();
    }
    ExpectSettledBoardIsSound();
}

void OpenMixture(ThingStage& ioStage, int inSeed)
{
    Mix(ioStage, inSeed);
    Random::Seed(inSeed);
    ioStage.Restart();
    RobotCleanerManager::It().IsRedCleaner = inSeed % 2;
}

Cells PlayMixture(int inSeed)
{
    SCOPED_TRACE(inSeed);
    ThingStage stage;
    OpenMixture(stage, inSeed);
    PlayHastily(stage, 2400);
    return Everything();
}
} // namespace

TEST(Mixtures, NeverHangAndRepeatWithTheirSeed)
{
    for (int i = 0; i < Rounds(6, 1000) && !HasFailure(); ++i) {
        const int seed = i + FirstSeed();
        const Cells end = PlayMixture(seed);
        if (i % 5 == 0) {
            EXPECT_EQ(PlayMixture(seed), end) << seed;
        }
    }
}

// Some of them would lead blocks in a circle.
TEST(Mixtures, ComeToRestWhereStreamsTurn)
{
    for (int i = 0; i < Rounds(6, 1000) && !HasFailure(); ++i) {
        const int seed = i + FirstSeed();
        SCOPED_TRACE(seed);
        ThingStage stage;
        Mix(stage, seed);
        Twist(stage.level, seed);
        Random::Seed(seed);
        stage.Restart();
        stage.log.Forget();
        PlayHastily(stage, 1500);
    }
}

// Where everything is set off at once.
TEST(Mixtures, ComeToRestAfterTheirBonus)
{
    constexpr int LONGEST_BONUS = 180 * 60;
    for (int i = 0; i < Rounds(6, 1000) && !HasFailure(); ++i) {
        const int seed = i + FirstSeed();
        SCOPED_TRACE(seed);
        ThingStage stage;
        OpenMixture(stage, seed);
        stage.Pass();
        PlayHastily(stage, 60 * (1 + seed % 7));
        if (MissionPanel::It().IsCovered() || HasFailure())
            continue;
        bool isOver = false;
        MissionManager::It().SetRemainTurn(seed % 15);
        InGameFlowManager::It().CurrentStatus = EInGameFlowState::LASTBLOOP;
        Scenes::FindComponent<LastbloopController>()->Process(Callback<>::Free([&] { isOver = true; }));
        for (int frame = 0; frame < LONGEST_BONUS && !isOver; ++frame) {
            FrameLoop::Step();
            ExpectNoBlockTwice();
        }
        ASSERT_TRUE(isOver) << WhoIsBusy(stage);
        ExpectSettledBoardIsSound();
    }
}

// ---- The levels of the package

TEST(ThingLevels, ArePlayedByTheAutomaticPlayer)
{
    constexpr int FIRST = 101;
    const auto isThere = [](int inNumber) {
        return !Package::PlaceOf("levels/" + std::to_string(inNumber), ".txt").empty();
    };
    ASSERT_TRUE(isThere(FIRST));
    for (int number = FIRST; isThere(number); ++number) {
        SCOPED_TRACE(number);
        ThingStage stage;
        stage.Load(number);
        stage.Goal(NORMAL_7, 1);
        stage.Restart();
        const Kept<bool> tester{GameConfig::INGAME_TESTER};
        GameConfig::INGAME_TESTER = true;
        AutoPlayManager::It().Play();
        while (MissionManager::It().UsedTurn < Rounds(3, 14) && Clock::SinceSceneLoad() < 600)
            FrameLoop::Step();
        AutoPlayManager::It().Stop();
        EXPECT_GE(MissionManager::It().UsedTurn, Rounds(3, 14));
        stage.Run(1);
        stage.RunUntilSettled();
        ExpectSettledBoardIsSound();
    }
}

// All things are set off at once; the stage ends at one frame after the other of what follows.
TEST(Things, LeaveNothingBehindWhenTheStageEnds)
{
    ThingStage stage({"12 34 5 W W", "         ", "1 1 23 4 12", "", "23 4 5 123", "     ", "1"});
    StageData& level = stage.level;
    level.BoardDatas[0] = level.BoardDatas[1] = ICE_LV_1;
    level.HiddenObjData.AddPredefinedObj({0, EHiddenObjectType::VESKO, 2, 1});
    level.BlockDatas[3] = level.BlockDatas[4] = BUSH_LV_1;
    level.MissionObjectData.Edit().BushBunnyData.Edit().SetExistenceAt(3, true);
    level.BlockDatas[6] = POPCORN_MACHINE;
    level.BlockDatas[8] = WOOD_LV_5;
    stage.Drone(
        {.Index = 24, .BlockType = 1, .BlockCount = 1, .DropIndex = 29, .DropBlockType = SPECIAL_MATCH_LT});
    level.BoardDatas[26] = SEAL_SHORELINE;
    level.BoardDatas[27] = SEAL_SEA_START;
    level.BlockDatas[26] = SEAL;
    stage.Waterway({31, 32});
    stage.Pretzel(31, EObstacleType::PRETZEL_LV_2);
    stage.Pretzel(47, EObstacleType::PRETZEL_LV_1);
    level.BlockDatas[44] = TRIGGER_BRUMBLE;
    stage.Warp(44, 55);
    level.TriggerData.Edit().SetTriggerType(66, ETriggerType::PINK_BLOCK_DEST);
    stage.Gully({51, 52});
    stage.Rain(19, 19);
    for (int key : {int(BUSH_BUNNY), int(SEAL), int(TRIGGER_BRUMBLE), 100001})
        stage.Goal(key, 2);

    const auto start = [&] {
        Random::Seed(1);
        stage.Restart();
        return Everything();
    };
    const auto play = [&](int inFrames) {
        for (int index : {0, 1, 3, 6, 6, 6, 8, 10, 22, 31, 47, 66})
            stage.Hit(index);
        LayerManager::It().BoardLayer->SealSeaController()->AttackAt(26);
        for (int frame = 0; frame < inFrames; ++frame) {
            if (BlockStableJudge::It().IsStable() || frame == 0)
                stage.Pass();
            FrameLoop::Step();
        }
    };
    const Cells fresh = start();
    constexpr int FRAMES = 640;
    play(FRAMES);
    const Cells played = Everything();
    EXPECT_LE(stage.MovesLeft(), 17) << "the rain has come and gone";

    for (int frames = 0; frames < FRAMES && !HasFailure(); frames += Rounds(37, 1))
        for (bool isRestart : {true, false}) {
            SCOPED_TRACE(testing::Message() << frames << (isRestart ? ", restart" : ", exit"));
            start();
            play(frames);
            InGameManagerHandler::Clear(isRestart);
            stage.Run(2.5f);
            EXPECT_TRUE(LayerManager::It().EffectLayer->sceneObject().GetComponentsBelow<Block>().empty());
            EXPECT_EQ(start(), fresh);
            stage.Run(2.5f);
            EXPECT_EQ(Everything(), fresh);
            ExpectSettledBoardIsSound();
        }
    start();
    play(FRAMES);
    EXPECT_EQ(Everything(), played) << "used things play like new ones";
}

TEST(BadLevels, SayWhatIsWrongAndCanBePlayed)
{
    const struct {
        const char* line;
        void (*spoil)(ThingStage&);
    } CASES[] = {
        {"the warp at cell 1 leads into a hole", [](ThingStage& s) { s.Warp(1, 40); }},
        {"the warp at cell 40 doesn't stand", [](ThingStage& s) { s.Warp(40, 1001); }},
        {"the waterway at cell 0 has fewer than two cells", [](ThingStage& s) { s.Waterway({0}); }},
        {"the waterway at cell 0 has a gap",
         [](ThingStage& s) {
             s.Waterway({0, 2});
         }},
        {"the channel at cell 1 has no bed of its own",
         [](ThingStage& s) {
             s.Waterway({0, 1}), s.Waterway({1, 2});
         }},
        {"the drone at cell 1 has no colour", [](ThingStage& s) { s.Drone({.Index = 1, .BlockCount = 1}); }},
        {"the drone at cell 1 has no colour", [](ThingStage& s) { s.level.BlockDatas[1] = DRONE_1; }},
        {"the drone at cell 1 flies to a hole",
         [](ThingStage& s) {
             s.Drone({1, 1, 1, 500, 1});
         }},
        {"the bunny at cell 700 has no bush",
         [](ThingStage& s) {
             s.level.MissionObjectData.Edit().BushBunnyData.Edit().SetExistenceAt(700, true);
         }},
        {"the creature at cell 10 doesn't fit",
         [](ThingStage& s) {
             s.level.HiddenObjData.AddPredefinedObj({10, 1, 2, 1});
         }},
        {"23 is no colour", [](ThingStage& s) { s.level.AddPossibleBlockType(23); }},
        {"it has no colours", [](ThingStage& s) { s.level.ClearPossibleBlockType(); }},
        {"it has only one colour",
         [](ThingStage& s) { s.level.ClearPossibleBlockType(), s.level.AddPossibleBlockType(1); }},
        {"the stream at cell 1 runs in a circle",
         [](ThingStage& s) {
             s.level.GravityDatas[1] = EDirection::RIGHT;
             s.level.GravityDatas[2] = EDirection::LEFT;
             s.level.BlockDatas[2] = NOT_DEFINED;
         }},
        {"the spawner at cell 1 stands on ground",
         [](ThingStage& s) { s.level.AddBlockPlantData({.Index = 1, .Gravity = EDirection::LEFT}); }},
        {"the spawner at cell 1001 makes only one colour",
         [](ThingStage& s) {
             s.level.AddBlockPlantData({.Index = 1001, .Gravity = EDirection::BOTTOM, .List = {3, 3}});
         }},
        {"the crate at cell 40 has no ground", [](ThingStage& s) { s.level.BlockDatas[40] = WOOD_LV_1; }},
        {"the bush at cell 40 has no ground", [](ThingStage& s) { s.level.BlockDatas[40] = BUSH_LV_1; }},
        {"the creature at cell 40 lies under no ice",
         [](ThingStage& s) {
             s.level.HiddenObjData.AddPredefinedObj({40, 1, 2, 1});
         }},
        {"side is not defined at 40",
         [](ThingStage& s) {
             s.level.AddBlockPlantData({.Index = 40, .Gravity = EDirection::BOTTOM});
             s.level.ObstacleData.Edit().AddStickData(39, 40, EObstacleType::DEFAULT_STICK);
         }},
        {"not enough place",
         [](ThingStage& s) { s.level.BoardDatas[0] = ICE_LV_1, s.level.HiddenObjData.SetCount(1, 3); }},
    };
    for (const auto& each : CASES) {
        ThingStage stage({"123"});
        stage.Goal(100001, 1);
        each.spoil(stage);
        stage.Restart();
        stage.Pass();
        stage.RunUntilSettled();
        const auto lines = stage.log.Troubles();
        stage.log.Forget();
        EXPECT_TRUE(!lines.empty() && lines[0].find(each.line) != std::string::npos)
            << each.line << testing::PrintToString(lines);
        EXPECT_TRUE(BlockTouchManager::It().CheckTouchable());
    }
}
