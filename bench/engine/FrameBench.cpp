/*
 * Measures frames in which many objects or routines do next to nothing. Each benchmark builds its
 * load under one top object, lets Run time the frames and then destroys that object.
 */
#include "../Allocations.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/SceneObject.h"
#include <benchmark/benchmark.h>

namespace {
class Idler : public Component {
public:
    Routine Co_Wait()
    {
        // It never ends by itself, so the number of waiting routines stays the same throughout.
        while (true)
            co_await NextFrame{};
    }

protected:
    void OnUpdate() override { ++_frames; }
    int _frames = 0;
};

void Run(benchmark::State& state)
{
    // These frames keep work done only at the start out of both the time and the count.
    FrameLoop::Steps(3);
    const int64_t allocations = ALLOCATIONS;
    for (auto _ : state)
        FrameLoop::Step();
    state.counters["allocations"] = double(ALLOCATIONS - allocations);
}

void IdleFrame(benchmark::State& state)
{
    Clock::FixDelta(1 / 60.0f);
    SceneObject& top = SceneObject::Create("Top");
    for (int i = 0; i < state.range(0); ++i)
        SceneObject::Create("Idler", top).AddComponent<Idler>();
    Run(state);
    top.DestroyNow();
}

void WaitingSteps(benchmark::State& state)
{
    SceneObject& top = SceneObject::Create("Top");
    Idler& idler = top.AddComponent<Idler>();
    for (int i = 0; i < state.range(0); ++i)
        idler.StartRoutine(idler.Co_Wait());
    Run(state);
    top.DestroyNow();
}
} // namespace

BENCHMARK(IdleFrame)->Arg(1000)->Unit(benchmark::kMicrosecond);
BENCHMARK(WaitingSteps)->Arg(10000)->Unit(benchmark::kMicrosecond);
