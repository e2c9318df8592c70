#include "engine/files/Package.h"
#include "puzzle/board/StageFileHandler.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/rules/BlockSlidingChecker.h"
#include "puzzle/rules/TestBoard.h"
#include <gtest/gtest.h>

namespace {
/// The cells that no block comes to from any spawner.
std::vector<int> FindDryCells()
{
    CellSet fed;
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
} // namespace

// Every level of the package can be played: it is whole, asks for what it has, and opens on a board with a
// move that never runs dry.
TEST(Levels, CanBePlayed)
{
    const auto levels = Package::List("levels", ".txt");
    EXPECT_GE(levels.size(), 20);
    PlainLevel current;
    for (const std::string& path : levels) {
        SCOPED_TRACE(path);
        const auto stage = StageFileHandler::ReadFileByData(*Package::Read(path, ".txt"), true);
        ASSERT_TRUE(stage);
        EXPECT_EQ("levels/" + stage->StageName, path);
        EXPECT_GT(stage->StageMode == EStageMode::TURN ? stage->TurnCount : int(stage->TimeSec), 0);
        EXPECT_FALSE(stage->MissionData->GetItems().empty());
        // Things stand in the way on purpose; their levels are tried by playing them.
        if (std::stoi(stage->StageName) > 100)
            continue;
        for (const auto& [colour, count] : stage->MissionData->GetItems())
            EXPECT_EQ(std::ranges::count(stage->GetPossibleBlockTypes(), colour), 1) << colour;

        current.level = *stage;
        current.Begin();
        BlockBoardManager::It().Init();
        const TypeMap board = BlockBoardManager::It().InitialBlockMap;
        EXPECT_EQ(CELL_COUNT - std::ranges::count(board, -1), stage->GetBlockPlaceableIndiceCount());
        EXPECT_FALSE(MatchFinder().HasMatchedBlockWithTypes(board));
        EXPECT_TRUE(HintFinder().FindHintBlocks(board));
        EXPECT_EQ(FindDryCells(), std::vector<int>());
    }
    BlockBoardManager::It().Clear();
}
