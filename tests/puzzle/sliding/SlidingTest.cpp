#include "puzzle/objects/ThingStage.h"
#include "puzzle/sliding/BlockSlidingManager.h"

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
    // What falls in may match again.
    stage.RunUntilSettled();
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

// Past a gap the blocks of this stream roll back to its beginning, and one cell is free for them.
TEST(Sliding, EndsAlsoInACircle)
{
    using namespace EDirection;
    constexpr int FREE = 24;
    constexpr std::pair<int, int> WAYS[] = {{0, RIGHT},   {1, RIGHT}, {13, RIGHT}, {14, BOTTOM}, {25, LEFT},
                                            {FREE, LEFT}, {23, LEFT}, {22, TOP},   {11, TOP}};
    ThingStage stage({"12", "2 45", "34 1"});
    stage.level.BoardDatas[FREE] = EBoardTileType::NORMAL;
    for (const auto& [index, way] : WAYS)
        stage.level.SetGravityDataAt(index, way);
    stage.Restart();
    stage.Pass();
    stage.RunUntilSettled();
}

// Neither a cell's edge nor the block below makes it stutter.
TEST(Sliding, IsSmoothFromCellToCell)
{
    constexpr int TOP = 0, BOTTOM = 55;
    TestStage stage({"12132", "21213", "12132", "33454", "45123", "54231"});
    const Ref<Block> block = LayerManager::It().BlockLayer->GetBlockAt(TOP);
    BlockRemovalManager::It().RemoveAt({11, 22, 33, 44, BOTTOM}, EBlockRemovalType::REMOVE_ONLY_AT);
    float step = 0;
    for (int frame = 0; frame < 100 && block->Index != BOTTOM; ++frame) {
        const float height = block->transform().LocalPosition().y;
        FrameLoop::Step();
        const float last = std::exchange(step, height - block->transform().LocalPosition().y);
        EXPECT_GT(step, last * 0.8f - 0.1f) << "in frame " << frame;
    }
    EXPECT_EQ(block->Index, BOTTOM);
}
