/*
 * Measures frames in which many objects are moved by tweens, animation machines or figures. Each
 * benchmark hands Frames a function that equips one new object; Frames calls it for each object
 * under a common parent, times the steps and destroys the parent.
 */
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/SceneObject.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Tween.h"
#include <benchmark/benchmark.h>

namespace {
/// Runs frames of so many objects, each of which inMake gives something to do.
template <class F> void Frames(benchmark::State& state, F inMake)
{
    // Motion advances by 1/60 s a frame however long the frame takes, so the work doesn't depend
    // on the machine's speed.
    Clock::FixDelta(1 / 60.0f);
    SceneObject& top = SceneObject::Create("Top");
    for (int i = 0; i < state.range(0); ++i)
        inMake(SceneObject::Create("Mover", top));
    for (auto _ : state)
        FrameLoop::Step();
    top.DestroyNow();
}

void TweenedObjects(benchmark::State& state)
{
    Frames(state, [](SceneObject& inObject) {
        // One way of 0.5 s takes 30 such frames.
        Tween::LocalMove(inObject.transform(), {100, 50}, 0.5f).Yoyo();
    });
}

void AnimatedObjects(benchmark::State& state)
{
    Frames(state, [](SceneObject& inObject) {
        inObject.AddComponent<Animator>().SetMachine(AnimationMachine::Load("Animations/Stroll"));
    });
}

// Asks for the bounds in each late update, since no drawing does so here. It needs a Figure on the
// same object.
class Watcher : public Component {
protected:
    void OnLateUpdate() override { benchmark::DoNotOptimize(GetComponent<Figure>()->Bounds()); }
};

// With all that drawing asks of them, but without a picture.
void WalkingFigures(benchmark::State& state)
{
    Frames(state, [](SceneObject& inObject) {
        Figure& figure = inObject.AddComponent<Figure>();
        figure.SetData(FigureData::Load("Figures/Bear"));
        figure.SetAnimation("walk1", true);
        inObject.AddComponent<Watcher>();
    });
}
} // namespace

BENCHMARK(TweenedObjects)->Arg(1000)->Unit(benchmark::kMicrosecond);
BENCHMARK(AnimatedObjects)->Arg(1000)->Unit(benchmark::kMicrosecond);
BENCHMARK(WalkingFigures)->Arg(100)->Unit(benchmark::kMicrosecond);
