#include "puzzle/sliding/BlockShuffler.h"
#include "base/Random.h"
#include "puzzle/TestStage.h"
#include "puzzle/cells/EBoardObjectType.h"
#include "puzzle/items/popups/PopupInGameFail.h"
#include "puzzle/rules/HintFinder.h"

namespace {
std::string Sorted(const std::vector<std::string>& inBlocks)
{
    std::string all;
    for (const std::string& row : inBlocks)
        all += row;
    std::ranges::sort(all);
    return all;
}
} // namespace

// A stage that begins without a move is shuffled at once.
TEST(Shuffle, DealsTheColoursAnewAndLeavesTheRest)
{
    TestStage stage({"123W5", "34512", "51234", "234W1", "45123"});
    stage.RunUntilSettled();
    const auto blocks = stage.Blocks();
    EXPECT_EQ(Sorted(blocks), Sorted({"123W5......", "34512......", "51234......", "234W1......",
                                      "45123......", std::string(44, '.')}));
    EXPECT_EQ(blocks[0][3], 'W');
    EXPECT_EQ(blocks[3][3], 'W');
    const TypeMap types = LiveBoard::It().GetCurrentBlockTypeStatus();
    EXPECT_FALSE(MatchFinder().HasMatchedBlockWithTypes(types));
    EXPECT_TRUE(HintFinder().FindHintBlocks(types));
}

TEST(Shuffle, DrawsOtherColoursWhenItsOwnDontHelp)
{
    TestStage stage({"123", "45"});
    stage.RunUntilSettled();
    EXPECT_TRUE(HintFinder().FindHintBlocks(LiveBoard::It().GetCurrentBlockTypeStatus()));
}

TEST(Shuffle, AHopelessBoardEndsTheStage)
{
    TestStage stage({"V1"});
    stage.Touch(0);
    stage.Run(3);
    EXPECT_TRUE(PopupManager::Instance().GetPopup<PopupInGameFail>());
}

// Moves that were bought would end at once.
TEST(Shuffle, AHopelessBoardSellsNoMoves)
{
    for (const bool isHopeless : {false, true}) {
        TestStage stage({isHopeless ? "V1" : "V1234123", isHopeless ? "" : "12341234"}, 1);
        stage.Touch(0);
        stage.Run(3);
        const auto popup = PopupManager::Instance().GetPopup<PopupInGameFail>();
        ASSERT_TRUE(popup);
        EXPECT_EQ(popup->sceneObject().FindAnywhere("BTN_buy")->IsActive(), !isHopeless);
        // The shuffle that may follow draws as if nobody had asked.
        Random::Seed(7);
        EXPECT_EQ(BlockShuffler().CanGoOn(), !isHopeless);
        const int next = Random::Int(0, INT32_MAX);
        Random::Seed(7);
        EXPECT_EQ(next, Random::Int(0, INT32_MAX));
    }
}

// A held block bars the move for most colours of the blocks before it.
TEST(Shuffle, DrawsAllColoursAgainWhenNoMoveComesUp)
{
    for (int seed = 0; seed < 10; ++seed) {
        Random::Seed(seed);
        TestStage stage({"V1221"}, 20, [](StageData& outLevel) {
            outLevel.BlockPlantData.Clear();
            outLevel.ObstacleData.Edit().AddObstacle(2, EObstacleType::PRETZEL_LV_1);
        });
        stage.Touch(0);
        stage.Run(4);
        EXPECT_FALSE(PopupManager::Instance().GetPopup<PopupInGameFail>()) << seed;
    }
}
