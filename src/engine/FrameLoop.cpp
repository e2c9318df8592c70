#include "engine/FrameLoop.h"
#include "base/Log.h"
#include "engine/Clock.h"
#include "engine/Hooks.h"
#include "engine/RoutineRun.h"
#include "engine/Scenes.h"
#include <chrono>
#include <thread>

namespace {
std::chrono::duration<double> SHORTEST_FRAME(1.0 / 60);
constexpr std::chrono::milliseconds BACKGROUND_PAUSE(50);
bool IS_QUITTING = false, HAS_FOCUS = true, IS_PAUSED = false;
} // namespace

Event<>& FrameLoop::Phase(EPhase inPhase)
{
    static auto* phases = new Event<>[PHASE_COUNT];
    return phases[inPhase];
}

void FrameLoop::Step()
{
    Clock::BeginFrame();
    Scenes::Change();
    static constexpr void (*OWN_WORK[PHASE_COUNT])() = {
        nullptr,
        Hooks::Start,
        [] { Hooks::Update(ComponentType::UPDATE); },
        RoutineRun::ResumeAll,
        nullptr,
        nullptr,
        [] { Hooks::Update(ComponentType::LATE_UPDATE); },
        nullptr,
        SceneObject::EndLeaving,
    };
    for (int phase = 0; phase < PHASE_COUNT; ++phase) {
        if (OWN_WORK[phase])
            OWN_WORK[phase]();
        Guard([&] { Phase(EPhase(phase))(); });
    }
}

void FrameLoop::Steps(int inCount)
{
    for (int i = 0; i < inCount; ++i)
        Step();
}

void FrameLoop::Run()
{
    while (!IS_QUITTING) {
        if (IS_PAUSED) {
            Guard([] { Phase(INPUT)(); });
            std::this_thread::sleep_for(BACKGROUND_PAUSE);
            continue;
        }
        const auto began = std::chrono::steady_clock::now();
        Step();
        if (Clock::FixedDelta() == 0)
            std::this_thread::sleep_until(began + SHORTEST_FRAME);
    }
    Hooks::Quit();
}

void FrameLoop::SetRate(int inFramesPerSecond)
{
    SHORTEST_FRAME = std::chrono::duration<double>(1.0 / std::max(inFramesPerSecond, 1));
}

void FrameLoop::Quit()
{
    IS_QUITTING = true;
}

void FrameLoop::SetFocus(bool inHasFocus)
{
    if (std::exchange(HAS_FOCUS, inHasFocus) != inHasFocus)
        Hooks::Focus(inHasFocus);
}

void FrameLoop::SetPaused(bool inIsPaused)
{
    if (std::exchange(IS_PAUSED, inIsPaused) != inIsPaused)
        Hooks::Pause(inIsPaused);
}

void FrameLoop::Report(const char* inError) noexcept
{
    Log::Uncaught(inError);
}
