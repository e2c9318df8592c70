#include "puzzle/TestStage.h"
#include "puzzle/rules/BlockRemovalManager.h"
#include "puzzle/rules/BlockSlidingManager.h"

namespace {
bool IsFull(const TestStage& inStage)
{
    const auto rows = inStage.Blocks();
    return std::all_of(rows.begin(), rows.begin() + 4, [](auto& row) { return row.find('.') == 5; });
}
} // namespace

// Rainbows, popcorn machines and the cleaner may hold the blocks at the same time.
TEST(Sliding, GoesOnWhenEverybodyHasLetGo)
{
    TestStage stage({"12132", "21213", "12132", "33454"});
    BlockSlidingManager& sliding = BlockSlidingManager::It();
    BlockRemovalManager::It().RemoveAt({0, 1, 11, 12, 22, 23}, EBlockRemovalType::REMOVE_ONLY_AT);
    stage.Run(0.4f);
    ASSERT_TRUE(sliding.HasMovingBlock());

    int stopped = 0;
    const Callback<> onStopped = {&sliding, [&] { ++stopped; }};
    sliding.StopAllBlock(onStopped);
    EXPECT_EQ(stopped, 0) << "Blocks stop on cells, not between them.";
    stage.Run(1);
    EXPECT_EQ(stopped, 1);
    sliding.StopAllBlock(onStopped);
    EXPECT_EQ(stopped, 2);

    sliding.SlideAllStoppedBlock();
    stage.Run(2);
    EXPECT_FALSE(IsFull(stage));
    sliding.SlideAllStoppedBlock();
    stage.Run(2);
    EXPECT_TRUE(IsFull(stage));
}

// Around a hole blocks come in from the side.
TEST(Sliding, FillsWhatLiesBelowAHole)
{
    TestStage stage({"12132", "21213", "12.32", "33454", "12132"});
    BlockRemovalManager::It().RemoveAt({35, 46}, EBlockRemovalType::REMOVE_ONLY_AT);
    stage.RunUntilSettled();
    stage.Run(2);
    EXPECT_EQ(stage.Blocks()[3].find('.'), 5u);
    EXPECT_EQ(stage.Blocks()[4].find('.'), 5u);
}
