#include "engine/files/Package.h"
#include "puzzle/board/BoardTileManager.h"
#include "puzzle/board/StageData.h"
#include "puzzle/board/StageFileHandler.h"
#include "puzzle/rules/BlockBoardManager.h"
#include <gtest/gtest.h>

// Every level of the package can be played: it is whole, asks for what it has, and opens on a board with a
// move.
TEST(Levels, AllMakeTheirFirstBoard)
{
    const auto levels = Package::List("levels", ".txt");
    EXPECT_GE(levels.size(), 20);
    for (const std::string& path : levels) {
        SCOPED_TRACE(path);
        const auto stage = StageFileHandler::ReadFileByData(*Package::Read(path, ".txt"), true);
        ASSERT_TRUE(stage);
        EXPECT_EQ("levels/" + stage->StageName, path);
        EXPECT_GT(stage->StageMode == EStageMode::TURN ? stage->TurnCount : int(stage->TimeSec), 0);
        EXPECT_FALSE(stage->MissionData->GetItems().empty());
        for (const auto& [colour, count] : stage->MissionData->GetItems())
            EXPECT_EQ(std::ranges::count(stage->GetPossibleBlockTypes(), colour), 1) << colour;

        StageDataManager::It().StageData = *stage;
        BoardTileManager::It().Init();
        BlockBoardManager::It().Init();
        const TypeMap board = BlockBoardManager::It().InitialBlockMap;
        EXPECT_EQ(std::ranges::count_if(board, EBlockTypeUtil::IsSlidableBlock) -
                      std::ranges::count(board, -1),
                  stage->GetBlockPlaceableIndiceCount());
        EXPECT_FALSE(MatchFinder().HasMatchedBlockWithTypes(board));
        EXPECT_TRUE(HintFinder().FindHintBlocks(board));
    }
    StageDataManager::It().StageData = StageData();
}
