#include "puzzle/session/InGamePassedTimeManager.h"
#include "engine/TestFrames.h"

class IdleTimers : public TestFrames {
protected:
    struct Listener : Tracked {
        void OnIdle() { ++count; }
        int count = 0;
    };

    IdleTimers() { timers.InitStartTime(); }
    ~IdleTimers() override { timers.Clear(); }

    /// The idle seconds at which the listener was called, until so many have passed.
    std::vector<float> Wait(float inSeconds, const Listener& inListener)
    {
        timers.ResetInteractedTime();
        std::vector<float> calls;
        for (float passed = DELTA; passed <= inSeconds; passed += DELTA) {
            const int before = inListener.count;
            FrameLoop::Step();
            timers.AdvancedTime();
            if (inListener.count > before)
                calls.push_back(passed);
        }
        return calls;
    }

    InGamePassedTimeManager& timers = InGamePassedTimeManager::It();
};

TEST_F(IdleTimers, CallAgainAfterLongerAndLongerWaits)
{
    Listener arrows;
    timers.AddInteractedCallback(5, {&arrows, &Listener::OnIdle});
    EXPECT_EQ(Wait(16, arrows), (std::vector<float>{5, 10, 15}));
    EXPECT_EQ(Wait(31, arrows), (std::vector<float>{5, 25, 30}));
}

TEST_F(IdleTimers, ForgetWhoLeaves)
{
    Listener bunny, other;
    for (Listener* each : {&bunny, &other})
        timers.AddInteractedCallback(3, {each, &Listener::OnIdle});
    timers.DeleteInteractedCallback(3, {&bunny, &Listener::OnIdle});
    EXPECT_EQ(Wait(4, other), (std::vector<float>{3}));
    EXPECT_EQ(bunny.count, 0);
}
