/*
 * Measures frames in which delayed calls come due and each one schedules its successor, so the
 * number waiting stays level.
 */
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "foundation/lifetimes/DelayedCall.h"
#include <benchmark/benchmark.h>

namespace {
/// A cascade's frame: 1,000 calls wait, and 100 of them run and are made anew.
void DelayedCalls(benchmark::State& state)
{
    Clock::FixDelta(1 / 60.0f);
    auto& calls = DelayedCall::Instance();
    calls.Dispose();
    static int64_t ran;
    // The lambda receives itself as an argument, because its auto type can't be used in its own
    // initializer.
    static constexpr auto AGAIN = [](auto inAgain) -> void {
        ++ran;
        DelayedCall::Instance().Call(8.5f / 60, Callback<>::Free([=] { inAgain(inAgain); }));
    };
    // The remainder spreads the first calls over ten due times, 100 for each.
    for (int i = 0; i < 1000; ++i)
        calls.Call(float(i % 10) / 60 + 0.001f, Callback<>::Free([] { AGAIN(AGAIN); }));
    FrameLoop::Steps(20);
    const int64_t before = ran;
    for (auto _ : state)
        FrameLoop::Step();
    state.counters["ran"] = benchmark::Counter(double(ran - before), benchmark::Counter::kAvgIterations);
    calls.Dispose();
}

BENCHMARK(DelayedCalls)->Unit(benchmark::kMicrosecond);
} // namespace
