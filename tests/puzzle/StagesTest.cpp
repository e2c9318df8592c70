/*
 * Opens stages from 40 downwards, saves a picture of each at 1136 by 640, then lets an ordinary
 * player make one move and checks that it used one turn and that the log heard no troubles.
 */
#include "LongRun.h"
#include "app/PlayedStage.h"
#include "base/HeardLog.h"
#include "foundation/settings/GameConfig.h"
#include "tools/test/OrdinaryPlayer.h"

using Stages = PlayedStage;

// As the server sends them. The long run leaves all their boards in build/pictures/stage-N.png.
TEST_F(Stages, OpenAndTakeTheMovesOfAnOrdinaryPlayer)
{
    constexpr int STAGES_PER_AREA = 20;
    const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures";
    std::filesystem::create_directories(folder);
    const HeardLog log;
    for (int stage = 2 * STAGES_PER_AREA; stage > 0; stage -= Rounds(7, 1)) {
        SCOPED_TRACE(stage);
        // Stages count from 1, so stage 20 still gives episode 1 and stage 21 gives 2.
        GameConfig::TEST_EPISODE = 1 + (stage - 1) / STAGES_PER_AREA;
        Screen::SetSize(142, 80);
        Begin(stage);
        FrameLoop::Steps(200);
        Screen::SetSize(1136, 640);
        Screen::SavePicture((folder / Text::Format("stage-{0}.png", stage)).string());
        Screen::SetSize(142, 80);

        // The fixed 200 frames don't prove that the board waits for a move; this does.
        RunUntil(OrdinaryPlayer::IsAsked);
        EXPECT_GT(OrdinaryPlayer::MakeMove(), 0);
        FrameLoop::Steps(20);
        EXPECT_EQ(MissionManager::It().UsedTurn, 1);
        InGameManagerHandler::Clear(false);
    }
    GameConfig::TEST_EPISODE = 0;
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());
}
