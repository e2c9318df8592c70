#include "KillableTest.h"
#include "LongRun.h"
#include "base/Random.h"
#include "story/PlayedStory.h"

namespace {
/// What a life reports, a letter each.
constexpr char RIGHT = 'r', WRONG = 'w', FRAME = '.', COMMITS = 'c', STORY_DONE = 'e';

void Report(char inLetter)
{
    EXPECT_EQ(write(KillableTest::REPORTS, &inLetter, 1), 1);
}

class KilledStory : public PlayedStory {
protected:
    KilledStory() : PlayedStory(!Disk::Read(Mark())) {}
    static std::string Mark() { return Disk::DataFolder() + "/has-lived"; }
};
} // namespace

// Only for the test below. It says whether it finds the town right, and plays on.
TEST_F(KilledStory, DISABLED_OneLife)
{
    if (!Disk::Read(Mark())) {
        for (const char* mission : OPENING)
            Play(mission);
        Disk::Write(Mark(), "yes");
    }
    Report(DifferencesToTheScripts().empty() && !HasFailure() ? RIGHT : WRONG);
    while (!NextMission().empty() && !HasFailure()) {
        bool wasPlaying = true;
        Play(NextMission(), [&] {
            Runner().SetFastFoward(true);
            GoOn();
            const bool isPlaying = Runner().playingEvent();
            Report(std::exchange(wasPlaying, isPlaying) && !isPlaying ? COMMITS : FRAME);
        });
    }
    Report(!HasFailure() && MissionEventManager::IsCompleteMission("AREA02_LAST_LETTER") ? STORY_DONE
                                                                                         : WRONG);
    pause();
}

// In turn somewhere in a scene, and while the server is told of its end.
TEST(Killed, InTheMiddleOfAMissionItIsWholeOrUndone)
{
    const std::filesystem::path home = Disk::DataFolder() + "/killed-story";
    std::filesystem::create_directories(home);
    Random::Seed(3);
    char letter = 0;
    for (int life = 0; life < Rounds(3, 200) && letter != STORY_DONE && !HasFailure(); ++life) {
        const KillableTest game("KilledStory.DISABLED_OneLife", home);
        const auto await = [&](char inLetter) {
            do
                letter = read(game.reports, &letter, 1) == 1 ? letter : WRONG;
            while (letter != inLetter && letter != WRONG && letter != STORY_DONE);
            EXPECT_NE(letter, WRONG) << "life " << life;
            return letter == inLetter;
        };
        if (await(RIGHT) && life % 2 == 0) {
            for (int frames = Random::Int(1, 300); frames > 0 && await(FRAME);)
                --frames;
        } else if (letter == RIGHT && await(COMMITS)) {
            usleep(useconds_t(Random::Int(0, 20'000)));
        }
        game.Kill();
        RecordProperty("lives", life + 1);
    }
    EXPECT_TRUE(letter == STORY_DONE || !Rounds(0, 1));
}
