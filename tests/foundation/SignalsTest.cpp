/*
 * Tests three ways to pass something on: a signal that a routine waits for, a hub that hands
 * events to the listeners of a key, and a table with enumeration members or texts as keys. Waits
 * are stepped through and counted in frames. Listeners write down what they hear, so content and
 * order can be compared at once.
 */
#include "engine/TestFrames.h"
#include "foundation/lifetimes/BaseController.h"
#include "foundation/lifetimes/ObserverManager.h"
#include "foundation/lifetimes/WaitForSignal.h"

namespace {
class Signals : public TestFrames {
protected:
    struct Waiter : Component {};
    /// How many frames the wait takes.
    int Frames(float inTimeout, int inSignalAfter = -1)
    {
        const auto step = object.GetOrAddComponent<Waiter>()->StartRoutine(signal.Wait(inTimeout));
        int frames = 0;
        for (; step.IsRunning(); ++frames) {
            // The signal is raised before the step of that frame. The default of -1 matches no
            // frame.
            if (frames == inSignalAfter)
                signal.Signal();
            FrameLoop::Step();
        }
        return frames;
    }
    WaitForSignal signal;
};

class Receiver : public Tracked, public IHashReceiver {
public:
    void ReceiveEvent(EObserverEventKey inEventKey, const Hashtable& inParam) override
    {
        heard +=
            std::to_string(int(inEventKey)) + ":" + std::to_string(inParam.Get<int>("newMessage", -1)) + " ";
        if (friendToAdd)
            ObserverManager::it().AddEventListener(friendToAdd, inEventKey);
    }
    std::string heard;
    Ref<Receiver> friendToAdd;
};
} // namespace

// Frames last 0.25 s.
TEST_F(Signals, EndAWaitAndAreLoweredByIt)
{
    signal.Signal();
    EXPECT_EQ(Frames(0), 0) << "it came before";
    // Raised before the fourth step, the signal ends the wait in it. A timeout of 0 thus sets no
    // limit, and the wait before must have lowered the signal, or this would give 0.
    EXPECT_EQ(Frames(0, 3), 4);
    // Two frames make exactly 0.5 s, and the third goes beyond it.
    EXPECT_EQ(Frames(0.5f), 3) << "more than the time has to pass";
    EXPECT_FALSE(signal.signal());
}

TEST(Observers, HearTheirKeysInOrder)
{
    constexpr auto KEY = EObserverEventKey::POST_STAT, OTHER = EObserverEventKey::NEED_REBOOT;
    auto& hub = ObserverManager::it();
    Receiver first, late;
    first.friendToAdd = late;
    hub.AddEventListener(&first, KEY);
    // Added twice for one key, the receiver still hears each event once.
    hub.AddEventListener(&first, KEY);
    hub.AddEventListener(&first, OTHER);
    {
        // This receiver dies while it is registered, and the dispatch has to pass it by.
        Receiver gone;
        hub.AddEventListener(&gone, KEY);
    }
    hub.Dispatch(KEY, {{"newMessage", 1}});
    EXPECT_EQ(late.heard, "") << "who comes during a call hears the next one";
    hub.Dispatch(OTHER);
    EXPECT_EQ(first.heard, "16:1 15:-1 ");
    hub.RemoveEventListener(&first);
    // Only late is left to hear this. No table comes with the call, hence its -1.
    hub.Dispatch(KEY);
    EXPECT_EQ(first.heard, "16:1 15:-1 ");
    EXPECT_EQ(late.heard, "16:-1 ");
}

// The members of two enumerations may have the same number.
TEST(Hashtables, TellTheirNamesApart)
{
    enum class EPopup { STAGE };
    enum class EMission { ID };
    // Both members have the number 0, and the text equals the name of one, yet three entries
    // result: the type belongs to the key.
    Hashtable table = {{EPopup::STAGE, 5}, {EMission::ID, "bear"}, {"STAGE", 7}};
    EXPECT_EQ(table.Get<int>(EPopup::STAGE), 5);
    EXPECT_EQ(table.Get<std::string>(EMission::ID), "bear");
    EXPECT_EQ(table.Get<int>(EMission::ID, -1), -1) << "of another type";
    table.Set("STAGE", 8);
    EXPECT_EQ(table.Get<int>("STAGE"), 8);
    table.Remove("STAGE");
    EXPECT_FALSE(table.Has("STAGE"));
}
