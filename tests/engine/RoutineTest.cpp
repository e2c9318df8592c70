#include "TestFrames.h"

namespace {
class Walker : public Component {
public:
    Routine Co_Walk(std::string inName, int inSteps)
    {
        for (int i = 0; i < inSteps; ++i) {
            steps += inName;
            co_await NextFrame{};
        }
        steps += "!";
    }
    Routine Co_Journey()
    {
        co_await Co_Walk("a", 1);
        co_await Co_Walk("b", 0);
        steps += "c";
    }
    Routine Co_Fail()
    {
        co_await NextFrame{};
        throw std::runtime_error("stumbled");
    }
    Routine Co_Careful()
    {
        try {
            co_await Co_Fail();
        } catch (const std::exception& error) {
            steps += error.what();
        }
    }
    Routine Co_WaitFor(RoutineHandle inOther)
    {
        co_await inOther;
        steps += "then ";
    }
    Routine Co_StopMyself()
    {
        StopRoutine("self");
        steps += "on ";
        co_await NextFrame{};
        steps += "never ";
    }
    Routine Co_Rest(float inSeconds)
    {
        co_await Seconds{inSeconds};
        steps += "rested ";
    }

    std::string steps;
};

class Routines : public TestFrames {
protected:
    Walker& walker = object.AddComponent<Walker>();
    std::string After(int inFrames)
    {
        FrameLoop::Steps(inFrames);
        return std::exchange(walker.steps, "");
    }
};
} // namespace

TEST_F(Routines, RunToTheirFirstWaitAtOnceThenOnceAFrame)
{
    const auto handle = walker.StartRoutine(walker.Co_Walk("x", 2));
    EXPECT_EQ(walker.steps, "x");
    EXPECT_EQ(After(1), "xx");
    EXPECT_TRUE(handle.IsRunning());
    EXPECT_EQ(After(2), "!");
    EXPECT_FALSE(handle.IsRunning());
}

TEST_F(Routines, GoOnAtOnceWhenAPartOfThemEnds)
{
    walker.StartRoutine(walker.Co_Journey());
    EXPECT_EQ(After(1), "a!!c");
}

TEST_F(Routines, WaitForEachOtherWithoutLosingAFrame)
{
    const auto walk = walker.StartRoutine(walker.Co_Walk("x", 2));
    walker.StartRoutine(walker.Co_WaitFor(walk));
    EXPECT_EQ(After(2), "xx!then ");
}

TEST_F(Routines, WaitInScaledTime)
{
    walker.StartRoutine(walker.Co_Rest(1));
    EXPECT_EQ(After(3), "");
    EXPECT_EQ(After(1), "rested ");
    Clock::SetScale(2);
    walker.StartRoutine(walker.Co_Rest(1));
    EXPECT_EQ(After(2), "rested ");
    Clock::SetScale(1);
}

TEST_F(Routines, TheUnscaledClockCountsFramesWhileTheGameStandsStill)
{
    const double before = Clock::Unscaled();
    Clock::SetScale(0);
    FrameLoop::Steps(4);
    Clock::SetScale(1);
    EXPECT_NEAR(Clock::Unscaled() - before, 4 * Clock::FixedDelta(), 1e-6);
}

TEST_F(Routines, EndWithTheirOwner)
{
    walker.StartRoutine(walker.Co_Walk("x", 9));
    object.SetActive(false);
    object.SetActive(true);
    After(1);
    EXPECT_EQ(After(1), "");
    object.SetActive(false);
    EXPECT_FALSE(walker.StartRoutine(walker.Co_Walk("x", 9)).IsRunning());
    EXPECT_EQ(After(1), "");
}

TEST_F(Routines, StoppedFromInsideTheyRunOnToTheirNextWait)
{
    walker.StopRoutine("self");
    walker.StartRoutine(walker.Co_StopMyself(), "self");
    EXPECT_EQ(After(2), "on ");
}

TEST_F(Routines, AnErrorEndsOnlyTheStepThatLetsItThrough)
{
    HeardLog log;
    walker.StartRoutine(walker.Co_Careful());
    EXPECT_EQ(After(1), "stumbled");
    EXPECT_TRUE(log.Lines().empty());
    walker.StartRoutine(walker.Co_Fail());
    walker.StartRoutine(walker.Co_Walk("x", 1));
    EXPECT_EQ(After(1), "x!");
    EXPECT_EQ(log.Lines(), std::vector<std::string>{"stumbled"});
}
