/*
 * Checks an object pool and a state machine that can go one step back. The pool tests follow
 * objects through preloading, taking, returning and clearing, including some destroyed while they
 * lay in the pool. The state test lets the states write a story into their owner and compares it
 * as a whole.
 */
#include "engine/TestFrames.h"
#include "foundation/lifetimes/FiniteStateMachine.h"
#include "foundation/lifetimes/SimplePool.h"

namespace {
class Pools : public TestFrames {};

struct Town : Tracked {
    std::string story;
};
// Writes a plus on entering, the bare letter on executing and a minus on leaving, so one text
// shows the order of calls.
struct Phase : FSMState<Town, char> {
    explicit Phase(char inName) : name(inName) {}
    char state() const override { return name; }
    void Enter(Town& inTown) override { inTown.story += {'+', name}; }
    void Execute(Town& inTown, float) override { inTown.story += name; }
    void Exit(Town& inTown) override { inTown.story += {'-', name}; }
    char name;
};
} // namespace

TEST_F(Pools, GiveTheLastLivingOrANewOne)
{
    SimplePool<SceneObject> pool(nullptr, object);
    ASSERT_TRUE(pool.PreLoad(3));
    const auto tiles = pool.Pop(3);
    pool.Push(tiles);
    tiles[2]->DestroyNow();
    tiles[1]->DestroyNow();
    // Two of the three returned objects are dead. Pop passes over them to the living one, and the
    // next Pop has to make a new one.
    EXPECT_EQ(pool.Pop(), tiles[0]);
    const auto fresh = pool.Pop();
    EXPECT_TRUE(fresh);
    EXPECT_EQ(fresh->Name(), object.Name());

    pool.Push(fresh);
    pool.Clear(true);
    FrameLoop::Step();
    EXPECT_FALSE(fresh);
    EXPECT_TRUE(tiles[0]) << "what was handed out is its taker's";
    tiles[0]->Destroy();
}

TEST_F(Pools, WithoutTemplateOrFunctionGiveNone)
{
    int popped = 0, pushed = 0;
    SimplePool<SceneObject> pool(
        {}, [&](auto&) { ++pushed; }, [&](auto&) { ++popped; });
    EXPECT_FALSE(pool.PreLoad(2));
    // Asking for none succeeds even without a template.
    EXPECT_TRUE(pool.PreLoad(0));
    pool.Push(nullptr);
    EXPECT_FALSE(pool.Pop());
    // A null object is dropped before the push hook runs.
    EXPECT_EQ(pushed, 0);
    EXPECT_EQ(popped, 1) << "the hook hears of none as well";
    pool.CreateFunction = [this](const Ref<SceneObject>&) { return Ref(object); };
    EXPECT_EQ(pool.Pop(), Ref(object));
}

TEST(States, OneAtATimeWithOneStepBack)
{
    Town town;
    FiniteStateMachine<Town, char> machine;
    machine.AdvanceTime(1);
    machine.Init(town, std::make_shared<Phase>('i'));
    // There is no earlier state yet, so this does nothing.
    machine.RevertToPrevState();
    machine.AdvanceTime(1);
    machine.ChangeState(std::make_shared<Phase>('e'));
    machine.RevertToPrevState();
    EXPECT_EQ(machine.state(), 'i');
    // Going back also swaps the two states, so a second step returns to 'e'.
    machine.RevertToPrevState();
    EXPECT_EQ(machine.state(), 'e');
    machine.Clear();
    machine.AdvanceTime(1);
    // Init gives "+i", the time step "i", the change "-i+e", and the two steps back "-e+i" and
    // "-i+e". Clear leaves without calling Exit, and time before Init or after Clear reaches no
    // state.
    EXPECT_EQ(town.story, "+ii-i+e-e+i-i+e");
}
