#include "base/Text.h"
#include "engine/files/Package.h"
#include "puzzle/board/StageData.h"
#include "puzzle/board/StageFileHandler.h"
#include <gtest/gtest.h>

// Every level of the package can be played, and names what it asks for.
TEST(Levels, AllAreWhole)
{
    const auto levels = Package::List("levels", ".txt");
    EXPECT_GE(levels.size(), 20);
    for (const std::string& path : levels) {
        SCOPED_TRACE(path);
        const auto stage = StageFileHandler::ReadFileByData(*Package::Read(path, ".txt"), true);
        ASSERT_TRUE(stage);
        EXPECT_EQ("levels/" + stage->StageName, path);
        EXPECT_EQ(stage->BoardDatas.size(), 99);
        EXPECT_GT(stage->StageMode == EStageMode::TURN ? stage->TurnCount : int(stage->TimeSec), 0);
        EXPECT_FALSE(stage->MissionData->GetItems().empty());
        for (const auto& [colour, count] : stage->MissionData->GetItems())
            EXPECT_EQ(std::ranges::count(stage->GetPossibleBlockTypes(), colour), 1) << colour;
    }
}
