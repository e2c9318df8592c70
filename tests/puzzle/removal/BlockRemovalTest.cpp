#include "base/HeardLog.h"
#include "puzzle/TestStage.h"
#include "puzzle/board/Block.h"
#include "puzzle/cells/EBoardObjectType.h"
#include "puzzle/removal/BlockRemovalManager.h"
#include "puzzle/session/InGameFlowManager.h"

namespace {
/// Nothing falls in from above, so that what is left tells what was taken. A special block in the corner
/// keeps the board from being shuffled.
struct DryStage : TestStage {
    explicit DryStage(std::vector<std::string_view> inRows) : TestStage(WithCorner(std::move(inRows)))
    {
        level.BlockPlantData = {};
        Restart();
    }
    /// As drawn, without the row of the corner and without empty ends.
    std::vector<std::string> Left() const
    {
        std::vector<std::string> left = Blocks();
        left.erase(left.begin());
        for (std::string& row : left)
            row.resize(row.find_last_not_of('.') + 1);
        while (!left.empty() && left.back().empty())
            left.pop_back();
        return left;
    }

private:
    static std::vector<std::string_view> WithCorner(std::vector<std::string_view> inRows)
    {
        inRows.insert(inRows.begin(), "..........V");
        return inRows;
    }
};
constexpr int TAP = EDirection::NONE;
} // namespace

// The upper left corner of each drawing is cell 11.
TEST(Removal, TakesAndMakesWhatItShould)
{
    const struct {
        const char* what;
        std::vector<std::string_view> rows;
        int cell, direction;
        std::vector<std::string> left;
    } CASES[] = {
        {"three go", {"11213"}, 13, EDirection::RIGHT, {"...23"}},
        {"four in a row", {"1121", "..1"}, 24, EDirection::TOP, {"..V", "..2"}},
        {"four in a column", {"1", "1", "21", "1"}, 34, EDirection::LEFT, {"", "", ".2", "H"}},
        {"a square", {"112", "131"}, 24, EDirection::LEFT, {"..2", ".X3"}},
        {"five around a corner", {"1121", "..1", "..1"}, 14, EDirection::LEFT, {"", "..2", "..B"}},
        {"seven", {"..1", "11211", "..1", "..1"}, 13, EDirection::BOTTOM, {"", "", "..2", "..R"}},
        {"crates beside a match", {"..1", "113", "W2W4W"}, 13, EDirection::BOTTOM, {"", "", ".234W"}},

        {"a column, and no crate beside it", {".1", ".V", ".2W", "345"}, 23, TAP, {"", "", "..W", "3.5"}},
        {"a row", {"1H2", "345"}, 12, TAP, {"", "345"}},
        {"a row that a column sets off", {"1H2", ".V", ".3", "456"}, 23, TAP, {"", "", "", "4.6"}},
        {"both of a swap fire", {".1", "2HV35", "64"}, 23, EDirection::RIGHT, {"", "", "6"}},
        {"a blast spares the block that its swap makes",
         {"..1", "11V1"},
         13,
         EDirection::BOTTOM,
         {"", "..V"}},
        {"crates beside what a blast takes from a match", {"..1", "11VW"}, 13, EDirection::BOTTOM, {}},
        {"one colour, and crates beside it", {"1R213W14"}, 12, EDirection::LEFT, {"..2.3..4"}},
    };
    for (const auto& each : CASES) {
        DryStage stage(each.rows);
        if (each.direction == TAP)
            stage.Touch(each.cell);
        else
            stage.Swipe(each.cell, each.direction);
        stage.RunUntilSettled();
        EXPECT_EQ(stage.Left(), each.left) << each.what;
        EXPECT_EQ(stage.MovesLeft(), 19) << each.what;
    }
}

TEST(Removal, AButterflyTakesItsNeighboursAndStrikesAGoal)
{
    DryStage stage({"1X2.34W56"});
    stage.level.MissionData.Edit().SetCollectItem(EBlockType::WOOD_LV_1, 2);
    stage.Restart();
    stage.Touch(12);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.Left(), std::vector<std::string>{"....34.56"});
}

TEST(Removal, ARainbowHitsACrateOnceForEachTargetBesideIt)
{
    constexpr int CRATE = 15;
    DryStage stage({"1R21W1"});
    stage.level.BlockDatas[CRATE] = EBlockType::WOOD_LV_5;
    stage.Restart();
    stage.Swipe(12, EDirection::LEFT);
    stage.RunUntilSettled();
    EXPECT_EQ(LiveBoard::It().GetBlockAt(CRATE).Type, EBlockType::WOOD_LV_5 - 2);
}

TEST(Removal, ABearLeavesWhenItReachesItsSign)
{
    constexpr int BEAR = 11, SIGN = 22;
    DryStage stage({"4", "11213"});
    stage.level.BlockDatas[BEAR] = EBlockType::TRIGGER_TUNDO;
    stage.level.TriggerData.Edit().SetTriggerType(SIGN, ETriggerType::PINK_BLOCK_DEST);
    stage.level.MissionData.Edit().SetCollectItem(EBlockType::TRIGGER_BRUMBLE, 2);
    stage.Restart();
    stage.Swipe(SIGN + 2, EDirection::RIGHT);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.Left(), (std::vector<std::string>{"", "...23"}));
    EXPECT_EQ(MissionManager::It().GetCollectItemCount(EBlockType::TRIGGER_BRUMBLE), 1);
}

// A rainbow without a partner takes a colour that is neither the rarest nor the most frequent.
TEST(Removal, NewSpecialBlocksFireAtOnceDuringTheBonus)
{
    DryStage stage({"2313423"});
    InGameFlowManager::It().CurrentStatus = EInGameFlowState::LASTBLOOP;
    InGameFlowManager::It().CurrentSubStatus = EInGameFlowState::SUB_LASTBLOOP_REMOVE_SPECIAL_BLOCK;
    LayerManager::It().BlockLayer->ChangeBlock(15, EBlockType::SPECIAL_RAINBOW);
    stage.Run(3);
    EXPECT_EQ(stage.Left(), std::vector<std::string>{".313..3"});
}

// The bonus doesn't wait until they have landed.
TEST(Removal, AFallingRocketTakesTheRowThatItComesTo)
{
    DryStage stage({"1H2", "345", "512"});
    InGameFlowManager::It().CurrentStatus = EInGameFlowState::LASTBLOOP;
    const Ref<Block> rocket = LayerManager::It().BlockLayer->GetBlockAt(12);
    BlockRemovalManager::It().RemoveAt(23, EBlockRemovalType::REMOVE_ONLY_AT);
    while (!rocket->IsSliding())
        FrameLoop::Step();
    BlockRemovalManager::It().RemoveAllSpecialBlock();
    stage.Run(3);
    EXPECT_EQ(stage.Left(), (std::vector<std::string>{"", "1.2", "512"}));
}

// As when it has fallen into the way of a blast.
TEST(Removal, ARainbowThatIsHitAndFindsNoColourGoesAlone)
{
    DryStage stage({"1.R.1"});
    BlockRemovalManager::It().RemoveAt(13, EBlockRemovalType::REMOVE_RANDOM_BLOCK_BY_SPECIAL_BLOCK);
    stage.Run(3);
    EXPECT_EQ(stage.Left(), std::vector<std::string>{"1...1"});
}

// The scene stays for a while after its reset.
TEST(Removal, AButterflyDoesNotOutliveItsStage)
{
    const HeardLog log;
    for (int frames = 5; frames < 110; frames += 13)
        for (const bool isRestart : {true, false}) {
            DryStage stage({"1X2.34W56"});
            // The butterfly flies to the crate: without the rocket in the corner the board would have no
            // move.
            stage.level.MissionData.Edit().SetCollectItem(EBlockType::WOOD_LV_1, 9);
            stage.Restart();
            const auto whole = stage.Blocks();
            stage.Touch(12);
            FrameLoop::Steps(frames);
            InGameManagerHandler::Clear(isRestart);
            stage.Run(3);
            if (!isRestart)
                continue;
            stage.Restart();
            EXPECT_EQ(stage.Blocks(), whole) << frames;
        }
    EXPECT_EQ(log.Troubles(), std::vector<std::string>{});
}

TEST(Removal, OnlyASwapThatMatchesBeginsANewCombo)
{
    DryStage stage({"1121345"});
    int& combo = MissionManager::It().ComboCount;
    combo = 7;
    stage.Swipe(16, EDirection::RIGHT);
    stage.Run(1);
    EXPECT_EQ(combo, 7);
    stage.Swipe(13, EDirection::RIGHT);
    stage.Run(1);
    EXPECT_EQ(combo, 1);
}

// Something has come to lie beside the blocks while they went back. It costs the move, but is none of the
// player's matches: bunnies don't flee from it, and the hint stays.
TEST(Removal, ASwapBackThatMatchesIsNoMatchOfThePlayers)
{
    DryStage stage({"1314", "....", "2252"});
    stage.Swipe(13, EDirection::RIGHT);
    stage.Run(0.3f);
    LayerManager::It().BlockLayer->GetBlockAt(12)->Type = EBlockType::NORMAL_YELLOW;
    HintFinder& hints = BlockBoardManager::It().HintFinder;
    hints.SetSpecialBlockHint(10);
    ASSERT_FALSE(hints.HintIndice().empty());
    for (int frame = 0; frame < 60 && stage.MovesLeft() == 20; ++frame)
        FrameLoop::Step();
    EXPECT_EQ(stage.MovesLeft(), 19);
    EXPECT_FALSE(hints.HintIndice().empty());
}

// Nothing lies between the skunk and the pretzel that it breaks last.
TEST(Removal, AMoveLastsAsLongAsItsBlastSpreads)
{
    TestStage stage({"", "H", "", "   S"}, 20, [](StageData& outLevel) {
        outLevel.BlockPlantData.Clear();
        outLevel.ObstacleData.Edit().AddObstacle(11, EObstacleType::PRETZEL_LV_1);
    });
    stage.Touch(36);
    stage.Run(1);
    EXPECT_FALSE(MissionManager::It().PopupOpened) << "lost, although the rocket is free now";
    EXPECT_FALSE(LiveBoard::It().HasPretzelAt(11));
}
