#include "base/HeardLog.h"
#include "base/Kept.h"
#include "base/Lists.h"
#include "base/Random.h"
#include "engine/files/Package.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/level/StageFileExporter.h"
#include "puzzle/level/StageFileHandler.h"
#include "puzzle/objects/LevelCheck.h"
#include "puzzle/objects/WarpController.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/rules/BlockSlidingChecker.h"
#include "puzzle/rules/TestBoard.h"
#include "puzzle/session/InGameStarter.h"
#include "server/data/statics/Statics.h"
#include <gtest/gtest.h>
#include <set>

namespace {
/// The cells that no block comes to from any spawner.
std::vector<int> FindDryCells()
{
    CellSet fed;
    for (const WarpData& warp : StageDataManager::It().StageData.FacilityData->WarpDatas())
        fed[WarpController::GetExitIndex({warp.DstIndex, warp.DstDirection})] = true;
    const auto isFed = [&](int inIndex) {
        return std::ranges::any_of(GravityManager::It().GetAdjacentSlidableIndice(inIndex), [&](int feeder) {
            return BlockPlantManager::It().HasBlockPlantAt(feeder) ||
                   (IsCell(feeder) && fed[feeder] && BlockSlidingChecker::CanSlide(feeder, inIndex));
        });
    };
    size_t before;
    do {
        before = fed.count();
        for (int index = 0; index < CELL_COUNT; ++index)
            fed[index] = fed[index] || isFed(index);
    } while (fed.count() > before);
    std::vector<int> dry;
    for (int index = 0; index < CELL_COUNT; ++index)
        if (!fed[index] && BoardTileManager::It().IsBlockPlaceablePosition(index))
            dry.push_back(index);
    return dry;
}

constexpr int STAGE_COUNT = 40;

StageData Read(const std::string& inPath)
{
    return StageFileHandler::ReadFileByData(Package::Read(inPath, ".txt").value(), true).value();
}

int CountBlocks(const StageData& inLevel, const KindSet& inKinds)
{
    return int(std::ranges::count_if(inLevel.BlockDatas, inKinds));
}

int CountIce(const StageData& inLevel)
{
    return int(std::ranges::count_if(inLevel.BoardDatas, EBoardTileTypeUtil::IsIceTile));
}

int CountOtters(const StageData& inLevel)
{
    const HiddenObjData& hidden = inLevel.HiddenObjData;
    int count = std::max(hidden.GetCount(EHiddenObjectType::VESKO), 0);
    for (const auto& [type, places] : hidden.GetPredefinedObjects())
        count += int(places.size());
    return count;
}

/// The drone at cell 1 of level 32, which collects colour 2.
void LetDroneWaitFor(StageData& ioLevel, int inColour, int inCount)
{
    DroneData drone = *ioLevel.FacilityData->GetDroneBlockDataAt(1);
    drone.InitCollectingBlockData(inColour, inCount);
    ioLevel.FacilityData.Edit().SetDroneBlockData(drone);
}

/// In level 37, whose first pad swims on cell 23.
void HideBunnyOnPad(StageData& ioLevel)
{
    ioLevel.BlockDatas[23] = EBlockType::BUSH_LV_1;
    ioLevel.MissionObjectData.Edit().BushBunnyData.Edit().SetExistenceAt(23, true);
}
} // namespace

// Every level of the package can be played: it is whole, asks for what it has, opens on a board with a move,
// and never runs dry once its things are out of the way.
TEST(Levels, CanBePlayed)
{
    const auto levels = Package::List("levels", ".txt");
    EXPECT_GE(levels.size(), STAGE_COUNT);
    PlainLevel current;
    StageData& level = current.level;
    for (const std::string& path : levels) {
        SCOPED_TRACE(path);
        const HeardLog log;
        level = Read(path);
        EXPECT_TRUE(LevelCheck::Mend(level));
        EXPECT_TRUE(LevelCheck::CanBeWon(level));
        EXPECT_EQ("levels/" + level.StageName, path);
        EXPECT_GT(level.StageMode == EStageMode::TURN ? level.TurnCount : int(level.TimeSec), 0);

        current.Begin();
        BlockBoardManager::It().Init();
        const TypeMap board = BlockBoardManager::It().InitialBlockMap;
        EXPECT_FALSE(MatchFinder().HasMatchedBlockWithTypes(board));
        EXPECT_TRUE(HintFinder().FindHintBlocks(board));

        level.BlockDatas.assign(CELL_COUNT, EBlockType::RANDOM);
        level.ObstacleData.Edit().LightObstacles.Clear();
        current.Begin();
        EXPECT_EQ(FindDryCells(), std::vector<int>()) << "no block ever comes to these cells";
        EXPECT_EQ(log.Troubles(), std::vector<std::string>());
    }
    BlockBoardManager::It().Clear();
}

// Swaps may take him into any column.
TEST(Levels, HaveASignWhereverABearsWayEnds)
{
    PlainLevel current;
    StageData& level = current.level;
    for (const std::string& path : Package::List("levels", ".txt")) {
        SCOPED_TRACE(path);
        level = Read(path);
        if (!level.MissionData->IsMissionType(EBlockType::TRIGGER_BRUMBLE))
            continue;
        current.Begin();
        CellSet hasWarp;
        for (const WarpData& warp : level.FacilityData->WarpDatas())
            hasWarp[warp.SrcIndex] = true;
        const BoardTileManager& ground = BoardTileManager::It();
        for (int index = 0; index < CELL_COUNT; ++index) {
            const int next = GravityManager::It().GetNextIndex(index);
            const bool goesOn = hasWarp[index] || (ground.HasTileAt(next) &&
                                                   level.GetBlockDataAt(next) != EBlockType::POPCORN_MACHINE);
            EXPECT_TRUE(goesOn || !ground.HasTileAt(index) || level.TriggerData->TriggerTypes->Find(index))
                << "cell " << index;
        }
    }
}

// Of each thing one is in the first cell and one in the second; then the first becomes a hole.
TEST(Levels, AskForNothingThatLiesInAHole)
{
    using namespace EBlockTypeUtil;
    using Level = StageData&;
    constexpr int OTTER = MissionData::TYPE_HIDDEN_OBJ_DELTA + EHiddenObjectType::VESKO;
    const struct {
        int goal, asked, left;
        void (*put)(Level, int);
    } CASES[] = {
        {WOOD_LV_1, 2, 1, [](Level l, int at) { l.BlockDatas[at] = WOOD_LV_1 + 1; }},
        {WOOD_LV_1, 1, 1, [](Level l, int at) { l.BlockDatas[at] = WOOD_LV_1; }},
        // One more comes from elsewhere.
        {WOOD_LV_1, 3, 2, [](Level l, int at) { l.BlockDatas[at] = WOOD_LV_1; }},
        {WOOD_LV_1, 2, 1,
         [](Level l, int at) {
             l.BlockDatas[at + 20] = DRONE_1;
             l.FacilityData.Edit().SetDroneBlockData({at + 20, 1, 5, at, WOOD_LV_1});
         }},
        {SEAL, 2, 1, [](Level l, int at) { l.BlockDatas[at] = SEAL; }},
        {TRIGGER_BRUMBLE, 2, 1, [](Level l, int at) { l.BlockDatas[at] = TRIGGER_BRUMBLE; }},
        {TRIGGER_BRUMBLE, 9, 9,
         [](Level l, int at) {
             l.BlockDatas[at] = TRIGGER_BRUMBLE;
             l.MissionData.Edit().SetMaxBlockCount(TRIGGER_BRUMBLE, 1);
         }},
        {POPCORN, 9, 0, [](Level l, int) { l.BlockDatas[0] = POPCORN_MACHINE; }},
        {BUSH_BUNNY, 2, 1,
         [](Level l, int at) {
             l.BlockDatas[at] = BUSH_LV_1;
             l.MissionObjectData.Edit().BushBunnyData.Edit().SetExistenceAt(at, true);
         }},
        {BUSH_BUNNY, 2, 1,
         [](Level l, int at) {
             l.BlockDatas[at] = BUSH_LV_1;
             l.MissionObjectData.Edit().BushBunnyData.Edit().SetRandomSettingValue(2);
         }},
        {OTTER, 2, 1,
         [](Level l, int at) {
             l.BoardDatas[at] = EBoardTileType::ICE_LV_1;
             l.HiddenObjData.AddPredefinedObj({at, EHiddenObjectType::VESKO, 1, 1});
         }},
    };
    for (const auto& each : CASES) {
        SCOPED_TRACE(&each - CASES);
        PlainLevel current;
        StageData& level = current.level;
        level.MissionData.Edit().SetCollectItem(each.goal, each.asked);
        each.put(level, 0);
        each.put(level, 1);
        level.BoardDatas[0] = EBoardTileType::NOT_EXIST;
        const HeardLog log;
        EXPECT_FALSE(LevelCheck::Mend(level));
        const int* count = level.MissionData->GetItems().Find(each.goal);
        EXPECT_EQ(count ? *count : 0, each.left);
    }
}

// Blocks could roll out of a spiral's inner turn into its outer one, but for those that the spawner sends.
TEST(Levels, KeepStreamsThatWindInwards)
{
    using namespace EDirection;
    constexpr int WAYS[][5] = {{RIGHT, RIGHT, RIGHT, RIGHT, BOTTOM},
                               {RIGHT, RIGHT, RIGHT, BOTTOM, BOTTOM},
                               {TOP, RIGHT, END_POINT_RIGHT, BOTTOM, BOTTOM},
                               {TOP, TOP, LEFT, LEFT, BOTTOM},
                               {TOP, LEFT, LEFT, LEFT, LEFT}};
    PlainLevel current;
    for (int row = 0; row < 5; ++row)
        for (int column = 0; column < 5; ++column)
            current.level.SetGravityDataAt(row * COLUMN_COUNT + column, WAYS[row][column]);
    EXPECT_TRUE(LevelCheck::Mend(current.level));
}

// Who makes a level paints over things that its goals ask for.
TEST(Levels, AreNamedWhenNobodyCanWinThem)
{
    using namespace EBlockTypeUtil;
    using Level = StageData&;
    const struct {
        int number;
        const char* line;
        void (*spoil)(Level);
    } CASES[] = {
        {6, "goal 201 asks for ", [](Level l) { *std::ranges::find_if(l.BlockDatas, IsWoodTile) = RANDOM; }},
        {9, "goal 10011 asks for ",
         [](Level l) {
             *std::ranges::find_if(l.BoardDatas, EBoardTileTypeUtil::IsIceTile) = EBoardTileType::NORMAL;
         }},
        {13, "goal 301 asks for ", [](Level l) { l.TriggerData.Clear(); }},
        {21, "goal 313 asks for ",
         [](Level l) {
             std::ranges::replace(l.BoardDatas, EBoardTileType::SEAL_SEA_START, EBoardTileType::NORMAL);
         }},
        {24, "goal 321 asks for ",
         [](Level l) { std::ranges::replace(l.BlockDatas, POPCORN_MACHINE, RANDOM); }},
        {1, "goal 7 asks for 1, and there are 0", [](Level l) { l.MissionData.Edit().SetCollectItem(7, 1); }},
        {1, "it has no goal", [](Level l) { l.MissionData.Clear(); }},
        {1, "it has no moves", [](Level l) { l.TurnCount = 0; }},
        // Its seconds are 0, as in all levels that count moves.
        {1, "it has no time", [](Level l) { l.StageMode = EStageMode::TIME; }},
        // Its moves would never end.
        {1, "its mode is neither 0 nor 1", [](Level l) { l.StageMode = EStageMode(7); }},
        {32, "the drone at cell 1 waits in vain", [](Level l) { LetDroneWaitFor(l, 2, 0); }},
        {32, "the drone at cell 1 waits in vain", [](Level l) { LetDroneWaitFor(l, 7, 12); }},
        {32, "the drone at cell 1 waits in vain", [](Level l) { l.MissionData.Edit().SetCollectItem(2, 1); }},
        {30, "the warp at cell 57 stands at a side to which nothing falls",
         [](Level l) { l.SetGravityDataAt(57, EDirection::LEFT); }},
        {112, "goal 201 asks for 1, and there are 0",
         [](Level l) {
             l.BlockDatas[l.GullyDataList->at(0).Indice[0]] = WOOD_LV_1;
             l.MissionData.Edit().SetCollectItem(WOOD_LV_1, 1);
         }},
        {112, "the pretzel at cell ",
         [](Level l) {
             l.ObstacleData.Edit().AddObstacle(l.GullyDataList->at(0).Indice[0], EObstacleType::PRETZEL_LV_1);
         }},
        {37, "the bunny's bush at cell 23 has neither ground nor a pad",
         [](Level l) {
             HideBunnyOnPad(l);
             l.FloatingData.Edit().Remove(23);
         }},
        // One of them may be drawn for that bush.
        {37, "the bunny's bush at cell 23 has neither ground nor a pad",
         [](Level l) {
             HideBunnyOnPad(l);
             l.FloatingData.Edit().Remove(23);
             l.MissionObjectData.Edit().BushBunnyData.Edit().SetRandomSettingValue(2);
         }},
    };
    for (const auto& each : CASES) {
        StageData level = Read("levels/" + std::to_string(each.number));
        each.spoil(level);
        const HeardLog log;
        EXPECT_FALSE(LevelCheck::CanBeWon(level)) << each.line;
        EXPECT_TRUE(log.Troubles().size() == 1 && log.Troubles()[0].find(each.line) != std::string::npos)
            << each.line << testing::PrintToString(log.Troubles());
    }
    StageData level = Read("levels/37");
    HideBunnyOnPad(level);
    EXPECT_TRUE(LevelCheck::CanBeWon(level));
}

// There is ice enough, but the cells where they may lie don't touch: only one shrinks to a single cell.
TEST(Levels, AreNamedWhenTheirOttersFindNoRoom)
{
    StageData level = Read("levels/114");
    for (int index = 1; index < CELL_COUNT; index += 2)
        level.HiddenObjData.AddIndexUnableToPut(EHiddenObjectType::VESKO, index);
    const HeardLog log;
    Random::Seed(7);
    EXPECT_FALSE(LevelCheck::CanBeWon(level));
    EXPECT_EQ(log.Troubles().back(), "Bad level: goal 100001 asks for 2, and there are 1");
    const int next = Random::Int(0, INT32_MAX);
    Random::Seed(7);
    EXPECT_EQ(next, Random::Int(0, INT32_MAX)) << "the stage draws as if nobody had asked";
}

// Popups show the goals before the board is set up, and while it is still played.
TEST(Levels, AreMendedWhenTheyAreLoaded)
{
    auto& stages = Statics::Instance().stage;
    const Kept kept(stages);
    StageData level = Read("levels/1");
    level.SetBoardDataAt(0, EBoardTileType::NOT_EXIST);
    level.SetBlockDataAt(0, EBlockType::WOOD_LV_1);
    level.MissionData.Edit().SetCollectItem(EBlockType::WOOD_LV_1, 1);
    stages[1].id = "STAGE_1";
    stages[1].data = StageFileExporter::ToText(level, true);
    ASSERT_TRUE(InGameStarter::Load("STAGE_1"));
    EXPECT_FALSE(StageDataManager::It().StageData.MissionData->IsMissionType(EBlockType::WOOD_LV_1));
    StageDataManager::It().StageData = {};
}

// A stage brings at most one new thing, and then a lesson; the thing comes back later.
TEST(Levels, TeachEachThingAndBringItBack)
{
    using namespace EBlockTypeUtil;
    using Level = const StageData&;
    const struct {
        const char* name;
        bool (*isIn)(Level);
    } THINGS[] = {
        {"crates", [](Level l) { return l.HasWoodBlock(); }},
        {"fences", [](Level l) { return !l.ObstacleData->StickDatas.empty(); }},
        {"ice", [](Level l) { return CountIce(l) > 0; }},
        {"slopes", [](Level l) { return l.GravityEffectData.HasEffectData(); }},
        {"bears", [](Level l) { return CountBlocks(l, IsTriggerBlock) > 0; }},
        {"bunnies", [](Level l) { return CountBlocks(l, IsBushBlock) > 0; }},
        {"pretzels", [](Level l) { return !l.ObstacleData->LightObstacles->empty(); }},
        {"seals", [](Level l) { return l.HasBlockByType(SEAL); }},
        {"the clock", [](Level l) { return l.StageMode == EStageMode::TIME; }},
        {"popcorn", [](Level l) { return l.HasBlockByType(POPCORN_MACHINE); }},
        {"waterways", [](Level l) { return l.HasWaterway(); }},
        {"otters", [](Level l) { return CountOtters(l) > 0; }},
        {"warps", [](Level l) { return l.FacilityData->HasWarpData(); }},
        {"drones", [](Level l) { return l.HasDroneBlock(); }},
        {"rain", [](Level l) { return l.WeatherData->hasRainyTurn(); }},
    };
    std::map<std::string, int> met;
    std::set<std::vector<int>> outlines;
    for (int number = 1; number <= STAGE_COUNT; ++number) {
        SCOPED_TRACE(number);
        const StageData level = Read("levels/" + std::to_string(number));
        int news = 0;
        for (const auto& thing : THINGS)
            news += thing.isIn(level) && met[thing.name]++ == 0;
        EXPECT_LE(news, level.HasTutorial() ? 1 : 0);

        std::vector<int> outline;
        for (int ground : level.BoardDatas)
            outline.push_back(ground != EBoardTileType::NOT_EXIST);
        EXPECT_TRUE(outlines.insert(outline).second) << "an earlier board has this outline";
    }
    for (const auto& thing : THINGS)
        EXPECT_GE(met[thing.name], 2) << thing.name;
}
