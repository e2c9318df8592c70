#include "foundation/lifetimes/DelayedCall.h"
#include "engine/Scenes.h"
#include "engine/TestFrames.h"

namespace {
class DelayedCalls : public TestFrames {
protected:
    DelayedCalls() { calls.Dispose(); }

    Callback<> Note(std::string inName)
    {
        return {&object, [=, this] { ran += inName; }};
    }
    /// What has run after each of the frames to come: "-a-b".
    std::string Frames(int inCount)
    {
        std::string all;
        for (int i = 0; i < inCount; ++i) {
            ran.clear();
            FrameLoop::Step();
            all += ran.empty() ? "-" : ran;
        }
        return all;
    }

    DelayedCall& calls = DelayedCall::Instance();
    std::string ran;
};
} // namespace

// Frames last 0.25 s; a call is due when the frames before sum to more than its delay.
TEST_F(DelayedCalls, RunInTheFrameAfterTheirDelay)
{
    calls.Call(0.5f, Note("a"));
    calls.Call(0.1f, Note("b"));
    calls.CallOneFrame(Note("c"));
    calls.Call(0.5f, Note("d"));
    EXPECT_EQ(Frames(5), "-bc-ad-");
}

TEST_F(DelayedCalls, WithoutDelayRunInsideTheCall)
{
    EXPECT_FALSE(calls.Call(-1, Note("a")));
    EXPECT_EQ(ran, "a");
}

TEST_F(DelayedCalls, MadeByACallCountFromThere)
{
    calls.Call(0.1f, {&object, [=, this] {
                          ran += "a";
                          for (int i = 0; i < 100; ++i)
                              calls.Call(0.1f, Note("b"));
                      }});
    EXPECT_EQ(Frames(4), "-a" + std::string(100, 'b') + "-");
}

// A call that stops another one, or fails, takes no turn away from those behind it.
TEST_F(DelayedCalls, SkipNobodyWhenTheListChanges)
{
    HeardLog log;
    DelayedCallObject stopped;
    calls.Call(0.1f, {&object, [&] { stopped.Stop(); }});
    calls.Call(0.1f, {&object, [] { throw std::runtime_error("broken call"); }});
    stopped = calls.Call(0.1f, Note("a"));
    calls.Call(0.1f, Note("b"));
    EXPECT_EQ(Frames(3), "-b-");
}

TEST_F(DelayedCalls, StoppedLateLeaveLaterOnesAlone)
{
    const auto spent = calls.Call(0.1f, Note("a"));
    EXPECT_EQ(Frames(2), "-a");
    calls.Call(0.1f, Note("b"));
    spent.Stop();
    EXPECT_EQ(Frames(2), "-b");
}

TEST_F(DelayedCalls, GoOnOverScenesUnlessTheirStageEnds)
{
    constexpr int STAGE = 7;
    HeardLog log;
    object.KeepAcrossScenes();
    Callback<> outliving = Callback<>::Free([this] { ran += "a"; });
    calls.Call(0.3f, outliving);
    calls.Call(0.3f, outliving, STAGE);
    Scenes::Load("Nowhere");
    calls.StopStage(STAGE);
    EXPECT_EQ(Frames(4), "--a-");
}
