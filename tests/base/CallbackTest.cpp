#include "base/Event.h"
#include <gtest/gtest.h>

namespace {
struct Counter : Tracked {
    void Add(int inCount) { sum += inCount; }
    void Reset(int) { sum = 0; }
    int sum = 0;
};
} // namespace

TEST(Callback, IsHarmlessOnceItsReceiverIsGone)
{
    auto counter = std::make_unique<Counter>();
    const Callback<int> method(counter.get(), &Counter::Add);
    const auto text = std::make_shared<std::string>("kept by the lambda");
    const Callback<int> lambda(counter.get(), [text, &sum = counter->sum](int inCount) { sum += inCount; });
    method(1);
    lambda(2);
    EXPECT_EQ(counter->sum, 3);
    counter.reset();
    EXPECT_FALSE(method);
    method(1);
    lambda(2);
}

TEST(Callback, EqualsAFreshlyMadeOne)
{
    Counter a, b;
    const Callback<int> add(&a, &Counter::Add);
    EXPECT_EQ(add, Callback<int>(&a, &Counter::Add));
    EXPECT_NE(add, Callback<int>(&b, &Counter::Add));
    EXPECT_NE(add, Callback<int>(&a, &Counter::Reset));
}

TEST(Event, ARoundCallsWhomItBeganWith)
{
    Counter owner;
    Event<> event;
    std::string calls;
    const Callback<> second(&owner, [&] { calls += "2"; });
    event.Add(&owner, [&] {
        calls += "1";
        event.Remove(second);
        event.Add(&owner, [&] { calls += "3"; });
    });
    event.Add(second);
    event();
    EXPECT_EQ(calls, "12");
    event();
    EXPECT_EQ(calls, "1213");
}

TEST(Event, SkipsWhoDiesDuringTheRound)
{
    Counter owner;
    auto victim = std::make_unique<Counter>();
    Event<int> event;
    event.Add(&owner, [&](int) { victim.reset(); });
    event.Add(victim.get(), &Counter::Add);
    event(1);
    EXPECT_EQ(victim, nullptr);
}
