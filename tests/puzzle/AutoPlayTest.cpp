#include "LongRun.h"
#include "app/scenes/LoadingManager.h"
#include "base/HeardLog.h"
#include "base/Random.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/ResourceName.h"
#include "puzzle/LessonSkipper.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/InGame.h"
#include "puzzle/session/InGameManagerHandler.h"
#include "puzzle/session/InGameStarter.h"
#include "puzzle/session/MainEngine.h"
#include "puzzle/testing/AutoPlayManager.h"
#include "puzzle/testing/TestManager.h"
#include "ui/PopupManager.h"
#include <gtest/gtest.h>

namespace {
constexpr float FRAME = 1 / 60.0f;
constexpr int LEVELS = 20;

/// Plays a stage until it is won or lost, or for so many seconds, and gives the last board.
TypeMap Play(float inSeconds)
{
    constexpr float LONGEST_REST = 20;
    TypeMap board = {};
    float rest = 0;
    for (float time = 0; time < inSeconds; time += FRAME) {
        FrameLoop::Step();
        const auto engine = Scenes::FindComponent<MainEngine>();
        if (InGame::IsInitialized && !engine->IsEnabled())
            break;
        // Who has lost gives up, and doesn't try again.
        if (const auto popup = PopupManager::Instance().topPopup())
            popup->OnAndroidBackbutton();
        if (InGame::IsInitialized && !AutoPlayManager::It().IsOn())
            AutoPlayManager::It().Play();
        const TypeMap before = std::exchange(board, LiveBoard::It().GetCurrentBlockTypeStatus());
        rest = BlockStableJudge::It().IsStable() || board != before ? 0 : rest + FRAME;
        EXPECT_GE(MissionManager::It().RemainTurn(), 0);
        if (rest > LONGEST_REST) {
            ADD_FAILURE() << "The board doesn't settle.";
            break;
        }
    }
    return LiveBoard::It().GetCurrentBlockTypeStatus();
}

/// Every third stage is left or restarted in the middle of something.
TypeMap PlayStage(int inSeed)
{
    Random::Seed(inSeed);
    EXPECT_TRUE(InGameStarter::Start(ResourceName::GetStageID(inSeed % LEVELS + 1)));
    InGame::IsInitialized = false;
    if (inSeed % 3 == 0) {
        Play(Random::Float(0, 40));
        if (inSeed % 2) {
            InGameStarter::Restart();
            InGame::IsInitialized = false;
        }
    }
    const TypeMap board = Play(inSeed % 3 || inSeed % 2 ? 600 : 0);
    // Who has come to the end is on his way to the next stage.
    LoadingManager::Instance().sceneObject().DestroyNow();
    InGameManagerHandler::Clear(false);
    Scenes::Unload(ResourceName::SCENE_GAMEMAIN);
    FrameLoop::Step();
    return board;
}
} // namespace

// A repetition of the test goes on with the next stages: --gtest_repeat=50 plays a thousand.
TEST(AutoPlay, PlaysEveryStageToItsEndAndTheSameWayAgain)
{
    const LessonSkipper lessons;
    static int seed = FirstSeed();
    HeardLog log;
    Clock::FixDelta(FRAME);
    GameConfig::INGAME_TESTER = TestManager::It().IsStageAlone = true;
    // The first stage begins like all others: with nothing on the screen.
    Scenes::Unload(Scenes::ActiveName());
    FrameLoop::Step();
    for (int i = 0; i < LEVELS; ++i, ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        const TypeMap board = PlayStage(seed);
        if (seed % 7 == 0) {
            EXPECT_EQ(PlayStage(seed), board);
        }
    }
    GameConfig::INGAME_TESTER = TestManager::It().IsStageAlone = false;
    Clock::FixDelta(0);
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());
}
