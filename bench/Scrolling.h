#pragma once
#include "Allocations.h"
#include "engine/FrameLoop.h"
#include "engine/Transform.h"
#include <benchmark/benchmark.h>

/// Measures the frames of a list that goes by again and again, once it has made all its cells.
inline void MeasureScrolling(benchmark::State& state, RectTransform& inContent, float inLength)
{
    float place = 0;
    const auto step = [&] {
        place = place > inLength ? 0 : place + 29;
        inContent.SetAnchoredPosition({0, place});
        FrameLoop::Step();
    };
    for (int frame = 0; frame < 2000; ++frame)
        step();
    const int64_t before = ALLOCATIONS;
    for (auto _ : state)
        step();
    state.counters["allocations"] =
        benchmark::Counter(double(ALLOCATIONS - before), benchmark::Counter::kAvgIterations);
}
