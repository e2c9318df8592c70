#include "../KillableTest.h"
#include "LongRun.h"
#include "PlayedStage.h"
#include "puzzle/session/InGameFlowManager.h"

namespace {
/// What the player sees at home.
struct Belongings {
    int stage, stars, cash, hearts;
};

class KilledStage : public PlayedStage {};
} // namespace

// Only for the test below. It reports what the player has, and then that he has won.
TEST_F(KilledStage, DISABLED_OneLife)
{
    const Belongings found = {model.currentStage(), model.user_attr->star, model.user_attr->cash,
                              HeartSimulator::Instance().HeartCount()};
    EXPECT_EQ(write(KillableTest::REPORTS, &found, sizeof found), ssize_t(sizeof found));
    EnterNextStage();
    RunUntilReady();
    Win();
    RunUntil([] { return InGameFlowManager::It().IsLastbloop(); });
    EXPECT_EQ(write(KillableTest::REPORTS, "!", 1), 1);
    GoHome();
    pause();
}

TEST(Killed, InTheMiddleOfAClearThePlayerStillGetsWhatHeHasWon)
{
    const std::filesystem::path home = Disk::DataFolder() + "/killed-stage";
    std::filesystem::create_directories(home);
    Belongings before = {};
    for (int life = 0; life < Rounds(3, 10); ++life) {
        const KillableTest game("KilledStage.DISABLED_OneLife", home);
        Belongings now = {};
        char isWon = 0;
        EXPECT_EQ(read(game.reports, &now, sizeof now), ssize_t(sizeof now));
        EXPECT_EQ(read(game.reports, &isWon, 1), 1);
        usleep(useconds_t(life * Rounds(70'000, 20'000)));
        game.Kill();
        EXPECT_EQ(now.stage, life + 2);
        EXPECT_EQ(now.stars, life);
        EXPECT_GE(now.cash, before.cash + (life ? 50 : 0));
        EXPECT_EQ(now.hearts, 5);
        before = now;
    }
}
