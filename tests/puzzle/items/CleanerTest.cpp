#include "LongRun.h"
#include "base/HeardLog.h"
#include "base/Lists.h"
#include "base/Random.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/LessonSkipper.h"
#include "puzzle/TestStage.h"
#include "puzzle/board/Block.h"
#include "puzzle/cells/EBoardObjectType.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/cleaner/CleanerEnergyManager.h"
#include "puzzle/items/cleaner/CleanerGaugeUI.h"
#include "puzzle/items/cleaner/RobotCleanerManager.h"
#include "puzzle/presentation/combo/ComboCharacterEffect.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/removal/ComboMatchManager.h"
#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/session/InGame.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/sliding/BlockSlidingManager.h"
#include "puzzle/testing/AutoPlayManager.h"
#include "puzzle/testing/TestManager.h"

namespace {
using Cells = std::vector<int>;
constexpr int MIDDLE = 49;

/// A full board without a match, in a stage that has a gauge.
class Cleaner : public testing::Test {
protected:
    void Open(std::initializer_list<std::pair<int, int>> inBlocks, int inStage = 5)
    {
        for (int index = 0; index < CELL_COUNT; ++index) {
            stage.level.BoardDatas[index] = 1;
            stage.level.BlockDatas[index] = (index % COLUMN_COUNT + index / COLUMN_COUNT * 2) % 5 + 1;
        }
        // So that there is a move.
        stage.level.BlockDatas[88] = stage.level.BlockDatas[89] = stage.level.BlockDatas[91] = 6;
        for (const auto& [index, type] : inBlocks)
            stage.level.BlockDatas[index] = type;
        MissionManager::It().StageId = ResourceName::GetStageID(inStage);
        stage.Restart();
    }
    /// As a rocket gives it, orb and all.
    void Charge(int inRockets)
    {
        for (int i = 0; i < inRockets; ++i)
            energy.CreateGaugeEnergy({EBlockRemovalType::SPECIAL_STRIPE_H, 0}, -1);
        BlockStableJudge::It().Look();
    }
    static Cells Cleaners()
    {
        Cells cells;
        for (int index = 0; index < CELL_COUNT; ++index)
            if (LiveBoard::It().GetBlockAt(index).Type == EBlockType::SPECIAL_CLEANER)
                cells.push_back(index);
        return cells;
    }
    static CleanerGaugeUI& Gauge() { return *LayerManager::It().InGameUI->CleanerGaugeUI(); }
    static bool IsBeamShown() { return Scenes::FindObject("CleanerTargeter")->IsActive(); }

    TestStage stage{{"1121"}};
    CleanerEnergyManager& energy = CleanerEnergyManager::It();
    RobotCleanerManager& cleaners = RobotCleanerManager::It();
};
} // namespace

TEST_F(Cleaner, GoesStraightOnUntilTheGroundEnds)
{
    const struct {
        bool isRed;
        Vec2 way;
        Cells cells;
    } AIMS[] = {
        {false, {100, 0}, {50, 51, 52, 53, 54}},
        {false, {0, 100}, {38, 27, 16, 5}},
        {false, {70, 70}, {39, 29, 19, 9}},
        {false, {200, 100}, {50, 39, 40, 41, 30, 31, 32, 21}},
        {false, {-100, 0}, {48, 47}},
        {false, {}, {}},
        {true, {100, 0}, {39, 61, 50, 40, 62, 51, 41, 63, 52, 42, 64, 53, 43, 65, 54}},
        {true, {0, 100}, {48, 50, 37, 39, 38, 26, 28, 27, 15, 17, 16, 4, 6, 5}},
    };
    Open({});
    BoardTileManager::It().SetTypeAt(46, 0);
    const Vec2 start = Coordinate::ToBlockPosition(MIDDLE);
    for (const auto& aim : AIMS) {
        cleaners.IsRedCleaner = aim.isRed;
        EXPECT_EQ(
            cleaners.GetRemovableBlocks(MIDDLE, start + aim.way, cleaners.GetAngle({}, aim.way), nullptr),
            aim.cells);

        // The run takes what the aim has shown.
        Cells taken;
        for (auto way = cleaners.GetCleanerRemovalInfo(MIDDLE, start + aim.way);
             const auto point = way.GetNext();)
            taken.insert(taken.end(), point->RemovingIndice.begin(), point->RemovingIndice.end());
        EXPECT_TRUE(cleaners.CheckSameList(aim.cells, taken));
    }
}

// Another cleaner in its way stays, a rocket fires, and nothing falls until it has blown up.
TEST_F(Cleaner, TakesOneCellAfterTheOtherForAMove)
{
    using namespace EBlockType;
    Open({{44, SPECIAL_CLEANER}, {46, SPECIAL_CLEANER}, {50, SPECIAL_MATCH_4_V}});
    const auto isThere = [](int inIndex) {
        const BlockState block = LiveBoard::It().GetBlockAt(inIndex);
        return block && !block.IsRemoving;
    };
    Finger::Drag(44, {120, 0});
    EXPECT_EQ(stage.MovesLeft(), 19);
    stage.Run(0.25f);
    EXPECT_FALSE(isThere(45));
    EXPECT_TRUE(isThere(46) && isThere(50));
    stage.Run(0.3f);
    EXPECT_TRUE(isThere(34) && !isThere(45) && !isThere(39));
    EXPECT_FLOAT_EQ(energy.GaugeData(), CleanerGaugeUI::MIN_VALUE + 0.083f);
    stage.RunUntilSettled();
    EXPECT_EQ(Cleaners().size(), 1);
    for (const std::string& row : stage.Blocks())
        EXPECT_EQ(row.find('.'), std::string::npos);
}

// It has swept all about its end already, and its blast takes only what is two cells away.
TEST_F(Cleaner, HoldsTheBoardUntilTheLastRingOfItsBlast)
{
    Open({{44, EBlockType::SPECIAL_CLEANER}});
    cleaners.IsRedCleaner = true;
    const Ref<Block> target = LayerManager::It().BlockLayer->GetBlockAt(32);
    Finger::Drag(44, {120, 0});
    for (int frame = 0; frame < 120 && !target->IsRemoving && !target->IsSliding(); ++frame)
        FrameLoop::Step();
    EXPECT_TRUE(target->IsRemoving);
    stage.RunUntilSettled();
}

TEST_F(Cleaner, StaysWhenTheFingerDoesNotLeaveItAndBlowsUpAtTheEdge)
{
    Open({{54, EBlockType::SPECIAL_CLEANER}});
    Finger::Drag(54, {-32, 0});
    EXPECT_EQ(stage.MovesLeft(), 20);
    EXPECT_FALSE(IsBeamShown());
    Finger::Drag(54, {34, 0});
    stage.RunUntilSettled();
    EXPECT_EQ(stage.MovesLeft(), 19);
    EXPECT_EQ(Cleaners(), Cells());
}

TEST_F(Cleaner, IsHeldByAPretzel)
{
    stage.level.ObstacleData.Edit().AddObstacle(MIDDLE, EObstacleType::PRETZEL_LV_1);
    Open({{MIDDLE, EBlockType::SPECIAL_CLEANER}});
    Finger::Drag(MIDDLE, {120, 0});
    stage.RunUntilSettled();
    EXPECT_EQ(stage.MovesLeft(), 20);
    EXPECT_EQ(Cleaners(), Cells({MIDDLE}));
}

// A rainbow, say, holds the board just while the finger leaves.
TEST_F(Cleaner, IsPutBackWhenNobodySeesTheFingerLeave)
{
    Open({{MIDDLE, EBlockType::SPECIAL_CLEANER}});
    const Vec2 start = Camera::Main()->WorldToScreen(Coordinate::ToBlockPosition(MIDDLE)).XY();
    Input::Press(start);
    stage.Run(0.1f);
    Input::Move(start + Vec2{0, 150});
    stage.Run(0.1f);
    EXPECT_TRUE(IsBeamShown());
    BlockSlidingManager::It().StopAllBlock({});
    Input::Release();
    stage.Run(0.1f);
    BlockSlidingManager::It().SlideAllStoppedBlock();
    EXPECT_FALSE(IsBeamShown());
    stage.Swipe(91, EDirection::LEFT);
    stage.RunUntilSettled();
    stage.Run(0.3f);
    EXPECT_EQ(stage.MovesLeft(), 19);
}

TEST_F(Cleaner, ComesOfEachFullGauge)
{
    const struct {
        int stage;
        float most;
        int rockets;
        size_t cleaners;
        float left;
    } CHARGES[] = {
        {5, 1, 9, 0, 0.832f}, {5, 1, 10, 1, 0.085f}, {5, 1, 22, 2, 0.251f}, {5, 0.5f, 5, 1, 0.085f},
        {5, 0, 9, 0, 0.832f}, {3, 1, 22, 1, 0.085f}, {2, 1, 22, 0, 0.085f},
    };
    for (const auto& charge : CHARGES) {
        SCOPED_TRACE(&charge - CHARGES);
        stage.level.RobotCleanerMaxValue = charge.most;
        Open({}, charge.stage);
        Charge(charge.rockets);
        stage.RunUntilSettled();
        EXPECT_EQ(Cleaners().size(), charge.cleaners) << "the move has ended too early";
        stage.Run(3);
        EXPECT_EQ(Cleaners().size(), charge.cleaners);
        EXPECT_NEAR(energy.GaugeData(), charge.left, 0.001f);
        EXPECT_NEAR(Gauge().GaugeUIData(), charge.left, 0.001f);
    }
}

// The orbs of the second gauge arrive while the first cleaner is in the air, and ask for one that is made
// anyway.
TEST_F(Cleaner, NeverComesForFree)
{
    Open({});
    Charge(10);
    stage.Run(0.7f);
    Charge(10);
    stage.Run(8);
    EXPECT_EQ(Cleaners().size(), 2);
    EXPECT_NEAR(energy.GaugeData(), CleanerGaugeUI::MIN_VALUE, 0.001f);
}

TEST_F(Cleaner, LandsWhereTheLevelWantsItUntilItLeavesThatToChance)
{
    for (int index : {12, 30, -1, 31})
        stage.level.AddIndexToCreateCleaner(index);
    for (int index = 0; index < CELL_COUNT; ++index)
        if (!Lists::Has(Cells{30, 31, 70, 71}, index))
            stage.level.AddCleanerForbiddenIndex(index);
    Open({{30, EBlockType::SPECIAL_MATCH_LT}, {31, EBlockType::SPECIAL_CROSS}});
    RobotCleanerPosFinder finder;
    // The first of the level's cells is forbidden. Chance takes colours first.
    const int first = finder.GetAttackTarget();
    EXPECT_EQ(finder.GetAttackTarget(), 30);
    EXPECT_EQ(first + finder.GetAttackTarget(), 70 + 71);
    EXPECT_EQ(finder.GetAttackTarget(), 31);
    EXPECT_EQ(finder.GetAttackTarget(), -1);
}

TEST_F(Cleaner, WithoutACellLetsTheMoveEnd)
{
    for (int index = 0; index < CELL_COUNT; ++index)
        stage.level.AddCleanerForbiddenIndex(index);
    Open({});
    const HeardLog log;
    Charge(32);
    stage.RunUntilSettled();
    EXPECT_EQ(log.Troubles(), std::vector<std::string>{"RobotCleanerPosFinder.GetAttackTarget < 0"});
    EXPECT_NEAR(energy.GaugeData(), 0.251f, 0.001f);
    EXPECT_NEAR(Gauge().GaugeUIData(), 0.251f, 0.001f);
}

TEST_F(Cleaner, TheRedOneIsThereFromTheStartAndChargesFaster)
{
    stage.level.ItemEnableIndice.Edit()[GameEnums::EItemType::INGAME_RED_CLEANER] = {MIDDLE};
    InGameItemManager::It().EquipPassiveItem(GameEnums::EItemType::INGAME_RED_CLEANER);
    Open({});
    EXPECT_EQ(Cleaners(), Cells{MIDDLE});
    EXPECT_TRUE(cleaners.IsRedCleaner);
    Charge(1);
    EXPECT_NEAR(energy.GaugeData() - CleanerGaugeUI::MIN_VALUE, 0.1258f, 0.0001f);
}

// A rocket sets off others in its row. All that the chain gives gets to the gauge.
TEST_F(Cleaner, IsChargedByChainsThatTheFriendsCheer)
{
    const struct {
        int length;
        std::string cheering;
        float parts;
    } CHAINS[] = {{1, "", 0.3f}, {2, "B", 0.5f}, {3, "T", 0.75f}, {4, "BTP", 1}, {2, "B", 0.5f}};
    stage.level.RobotCleanerMaxValue = 10;
    // No block that comes can match.
    stage.level.ClearPossibleBlockType();
    stage.level.BlockPlantData.Edit().clear();
    stage.level.AddBlockPlantData({.Index = 1010, .Gravity = EDirection::BOTTOM, .List = {1, 2, 3}});
    stage.level.AddPossibleBlockType(1);
    for (const auto& chain : CHAINS) {
        SCOPED_TRACE(chain.length);
        Open({{0, EBlockType::SPECIAL_MATCH_4_H}});
        for (int i = 1; i <= chain.length; ++i)
            LayerManager::It().BlockLayer->ChangeBlock(2 * i, EBlockType::SPECIAL_MATCH_4_V);
        stage.Run(0.5f);
        stage.Touch(0);
        stage.Run(0.3f);
        const InGameUI& hud = *LayerManager::It().InGameUI;
        const auto cheering = [&] {
            return std::string(hud.ComboBrumEffect()->IsActiveAndEnabled(), 'B') +
                   std::string(hud.ComboTundoEffect()->IsActiveAndEnabled(), 'T') +
                   std::string(hud.ComboPokksticEffect()->IsActiveAndEnabled(), 'P');
        };
        EXPECT_EQ(cheering(), chain.cheering);
        EXPECT_NEAR(energy.GaugeData(), CleanerGaugeUI::MIN_VALUE + 0.083f * chain.parts, 0.0001f);
        stage.Run(1.6f);
        EXPECT_EQ(cheering(), "");
        stage.RunUntilSettled();
        stage.Run(3);
        EXPECT_NEAR(Gauge().GaugeUIData(), energy.GaugeData(), 0.0001f);
    }
}

// The blast was too late for the only block that it would have set off.
TEST_F(Cleaner, NobodyCheersAChainInWhichNothingFired)
{
    constexpr int CAUGHT = 2;
    Open({});
    LayerManager::It().BlockLayer->ChangeBlock(CAUGHT, EBlockType::SPECIAL_MATCH_4_V);
    ComboMatchManager::It().Add({EBlockRemovalType::SPECIAL_STRIPE_H, 0, {0, 1, CAUGHT}});
    ComboMatchManager::It().RemoveBlockOnComboList(*LayerManager::It().BlockLayer->GetBlockAt(CAUGHT));
    EXPECT_FALSE(LayerManager::It().InGameUI->ComboPokksticEffect()->IsActiveAndEnabled());
}

// Real levels whose gauge fills fast, so that cleaners come and go while much else does. Every second one is
// red.
TEST(CleanersAtRandom, NeverHangAStage)
{
    const HeardLog log;
    const LessonSkipper lessons;
    Clock::FixDelta(1 / 60.0f);
    GameConfig::INGAME_TESTER = TestManager::It().IsStageAlone = true;
    int launches[2] = {};
    for (int i = 0; i < Rounds(8, 1000) && !HasFailure(); ++i) {
        const int seed = i + FirstSeed();
        SCOPED_TRACE("seed " + std::to_string(seed));
        Random::Seed(seed);
        if (seed % 2)
            InGameItemManager::It().EquipPassiveItem(GameEnums::EItemType::INGAME_RED_CLEANER);
        InGame::IsInitialized = false;
        InGameStarter::Start(ResourceName::GetStageID(3 + seed / 2 % 18));
        StageData& level = StageDataManager::It().StageData;
        level.RobotCleanerMaxValue = 0.2f;
        // The automatic player seldom finds a single cleaner: half of the boards begin with a crowd.
        for (int index = 5; index < CELL_COUNT && seed % 4 < 2; index += 12)
            if (level.BoardDatas[index] == 1)
                level.BlockDatas[index] = EBlockType::SPECIAL_CLEANER;

        int origin = -1;
        TypeMap board = {};
        // Every fifth is left at any moment.
        const int leftAt = seed % 5 ? INT_MAX : Random::Int(300, 1500);
        for (int frame = 0, rest = 0; frame < leftAt && !InGameFlowManager::It().IsLastbloop() &&
                                      PopupManager::Instance().hasNoPopup();
             ++frame) {
            FrameLoop::Step();
            if (InGame::IsInitialized && !AutoPlayManager::It().IsOn())
                AutoPlayManager::It().Play();
            const int now = RobotCleanerManager::It().ActiveCleanerOriginIndex();
            launches[seed % 2] += std::exchange(origin, now) != now && frame > 0;
            const TypeMap before = std::exchange(board, LiveBoard::It().GetCurrentBlockTypeStatus());
            rest = board == before ? rest + 1 : 0;
            if (rest > 30 * 60) {
                ADD_FAILURE() << "The stage stands still.";
                break;
            }
        }
        PopupManager::Instance().Clear();
        LoadingManager::Instance().sceneObject().DestroyNow();
        InGameManagerHandler::Clear(false);
        FrameLoop::Steps(2);
        Scenes::Unload(ResourceName::SCENE_GAMEMAIN);
        FrameLoop::Step();
    }
    GameConfig::INGAME_TESTER = TestManager::It().IsStageAlone = false;
    Clock::FixDelta(0);
    RecordProperty("common", launches[0]);
    RecordProperty("red", launches[1]);
    EXPECT_GT(launches[0], 0);
    EXPECT_GT(launches[1], 0);
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());
}
