#include "puzzle/TestStage.h"
#include "puzzle/board/Block.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/MissionPanel.h"

namespace {
/// The swap of the cells 1 and 12 makes a row of three in both rows.
const std::vector<std::string_view> BOARD = {"12132", "21213", "12132", "33454"};

int CountBlocks()
{
    return int(Scenes::FindComponents<Block>().size());
}
} // namespace

// A restart takes all blocks back, wherever they were; a stage that is left gives up even the pools.
TEST(BoardInPlay, RestartsWithTheSameBlocks)
{
    TestStage stage(BOARD);
    const int blocks = CountBlocks();
    for (float moment : {0.0f, 0.1f, 0.3f, 0.6f}) {
        stage.Swipe(1, EDirection::BOTTOM);
        stage.Run(moment);
        stage.Restart();
        EXPECT_EQ(CountBlocks(), blocks);
        EXPECT_EQ(stage.MovesLeft(), 20);
        EXPECT_EQ(stage.Blocks()[0].substr(0, 5), BOARD[0]) << "after " << moment << " s";
    }
}

TEST(BoardInPlay, IceBreaksUnderAMatchLevelByLevel)
{
    TestStage stage(BOARD);
    stage.level.BoardDatas[11] = EBoardTileType::ICE_LV_1;
    stage.level.BoardDatas[12] = EBoardTileType::ICE_LV_1 + 1;
    stage.level.MissionData.Edit().SetCollectItem(
        MissionData::TYPE_BOARD_TILE_DELTA + EBoardTileType::ICE_LV_1, 9);
    stage.Restart();
    stage.Swipe(1, EDirection::BOTTOM);
    stage.Run(0.3f);
    EXPECT_EQ(BoardTileManager::It().GetTypeAt(11), int(EBoardTileType::NORMAL));
    EXPECT_EQ(BoardTileManager::It().GetTypeAt(12), int(EBoardTileType::ICE_LV_1));
    EXPECT_EQ(MissionManager::It().GetCollectItemCount(MissionData::TYPE_BOARD_TILE_DELTA +
                                                       EBoardTileType::ICE_LV_1),
              1);
}

// The cell is held until the block is on its way, and the panel counts it when it arrives.
TEST(BoardInPlay, GoalBlocksFlyToThePanel)
{
    TestStage stage(BOARD);
    stage.level.MissionData.Edit().SetCollectItem(EBlockType::NORMAL_YELLOW, 3);
    stage.Restart();
    stage.Swipe(1, EDirection::BOTTOM);
    stage.Run(0.25f);
    EXPECT_EQ(MissionManager::It().GetRemainItemCount(EBlockType::NORMAL_YELLOW), 0);
    EXPECT_EQ(MissionPanel::It().GetMissionItemCurrentUICount(EBlockType::NORMAL_YELLOW), 0);
    EXPECT_EQ(stage.Blocks()[0].substr(0, 3), "111");
    stage.Run(1);
    EXPECT_EQ(MissionPanel::It().GetMissionItemCurrentUICount(EBlockType::NORMAL_YELLOW), 3);
    EXPECT_NE(stage.Blocks()[0].substr(0, 3), "111");
}
