#include "Hand.h"
#include "LongRun.h"
#include "PlayedRoad.h"
#include "puzzle/Finger.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/InGame.h"
#include "server/data/statics/Statics.h"
#include <random>

namespace {
/// A small child with the game, which somebody has played up to a stage. Now and then that somebody takes it
/// back, and has to find his way on.
class RandomFinger : public PlayedRoad, public testing::WithParamInterface<int> {
protected:
    RandomFinger()
    {
        traveller.keepsAccount = false;
        host.lateSeconds = 0.1f;
    }

    /// A child that starts at an odd stage plays in a train: hours pass, and in tunnels requests fail.
    const bool isInATrain = GetParam() % 2 == 1;

    /// With a few stars left to spend.
    void ComeTo(int inStage)
    {
        if (inStage == 0)
            return;
        TravelUntil([&] { return traveller.IsAtHome(); });
        SkipTo(std::min(inStage, int(Statics::Instance().stage.size())));
        TravelUntil([&] { return traveller.IsAtHome() && model.user_attr->star <= 4; });
    }

    void Fidget()
    {
        if (isInATrain && Below(25) == 0)
            host.Expect(ETrouble(Below(int(ETrouble::SPOILED)) + 1));
        if (isInATrain && Below(300) == 0)
            host.Server().SkipTime(Below(15) * 3600);
        const int kind = Below(100);
        auto buttons = kind < 45 ? Hand::ButtonsInReach() : std::vector<Ref<SceneObject>>();
        // A child that deletes the account begins the story anew: only tests that begin by stage 2 let it.
        if (GetParam() > FIRST_STAGE)
            std::erase_if(buttons, [](auto& inEach) { return inEach->Name() == "BTN_UnRegister"; });
        if (!buttons.empty())
            Hand::Tap(Hand::PixelOf(*buttons[Below(int(buttons.size()))]));
        else if (kind < 60)
            Hand::Tap(Anywhere());
        else if (kind < 80)
            Drag(kind < 76 ? 1 : 2);
        else if (kind < 88)
            Hand::PressBack();
        else if (IsOnTheBoard())
            Finger::MakeBestMove();
        FrameLoop::Steps(Below(3) == 0 ? Below(40) : 0);
        StartAgainAfterQuit();
    }

    /// Until he is at home, or the board has taken a move.
    void FindAWayOn()
    {
        std::optional<int> moves;
        host.ForgetTroubles();
        traveller.Step();
        TravelUntil([&] {
            StartAgainAfterQuit();
            if (!IsOnTheBoard())
                return traveller.IsAtHome();
            moves = moves.value_or(MissionManager::It().RemainTurn());
            return moves != MissionManager::It().RemainTurn();
        });
    }

private:
    int Below(int inEnd) { return int(_random() % inEnd); }
    Vec2 Anywhere() { return {float(Below(Screen::Width())), float(Below(Screen::Height()))}; }
    static bool IsOnTheBoard()
    {
        return Scenes::ActiveName() == ResourceName::SCENE_GAMEMAIN && InGame::IsInitialized &&
               !LoadingManager::Instance().IsShowing();
    }

    void Drag(int inFingers)
    {
        const Vec2 from[] = {Anywhere(), Anywhere()};
        const Vec2 way = (Anywhere() - from[0]) * (Below(2) ? 0.15f : 1.f);
        const int frames = 1 + Below(Below(8) ? 10 : 90);
        for (int finger = 0; finger < inFingers; ++finger)
            Input::Press(from[finger], finger);
        for (int frame = 1; frame <= frames; ++frame) {
            FrameLoop::Step();
            Input::Move(from[0] + way * (float(frame) / frames));
        }
        for (int finger = 0; finger < inFingers; ++finger)
            Input::Release(finger);
        FrameLoop::Steps(2);
    }

    std::mt19937 _random{unsigned(GetParam() + FirstSeed())};
};
INSTANTIATE_TEST_SUITE_P(Stage, RandomFinger, testing::Values(0, 2, 8, 12, 16, 24, 32, 40, 9, 23),
                         testing::PrintToStringParamName());
} // namespace

TEST_P(RandomFinger, BreaksNothingAndAlwaysLeavesAWayOn)
{
    constexpr int TURN = 2500;
    ComeTo(GetParam());
    const HeardLog log;
    for (int turn = 0; turn < Rounds(2, 50) && !HasFailure(); ++turn) {
        for (const int64_t end = Clock::Frame() + TURN; Clock::Frame() < end;)
            Fidget();
        FindAWayOn();
    }
    if (!isInATrain) {
        EXPECT_EQ(Complaints(log), std::vector<std::string>());
    }
}
