#include "puzzle/TestStage.h"
#include "puzzle/rules/MatchFinder.h"

// The refused swap is undone and costs no move.
TEST(Move, WithoutMatchComesBack)
{
    TestStage stage({"12132", "21213", "12132"}, 5);
    const auto before = stage.Blocks();
    stage.Swipe(0, EDirection::RIGHT);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.Blocks(), before);
    EXPECT_EQ(stage.MovesLeft(), 5);
}

TEST(Move, WithMatchLeavesAFullBoardWithoutMatches)
{
    TestStage stage({"12132", "21213", "12132", "33454"}, 5);
    stage.Swipe(1, EDirection::BOTTOM);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.MovesLeft(), 4);
    for (int row = 0; row < 4; ++row)
        EXPECT_EQ(stage.Blocks()[row].find('.'), 5u);
    EXPECT_FALSE(MatchFinder().HasMatchedBlockWithTypes(LiveBoard::It().GetCurrentBlockTypeStatus()));
}

// It is judged when the last move has settled, and never twice.
TEST(TimeStage, EndsOnceWhetherTheBoardMovesOrNot)
{
    for (float seconds : {0.2f, 6.0f}) {
        TestStage stage({"12132", "21213", "12132", "33454"});
        stage.level.StageMode = EStageMode::TIME;
        stage.level.TimeSec = seconds;
        stage.Restart();
        stage.Run(10);
        EXPECT_EQ(MissionManager::It().RemainTime(), seconds) << "It starts with the first move.";

        stage.Swipe(1, EDirection::BOTTOM);
        stage.Run(seconds + 10);
        EXPECT_EQ(PopupManager::Instance().displayedPopupCount(), 1);
    }
}
