#pragma once
#include "base/Event.h"

/// The heart of the game: one frame after the other, each in the same order.
class FrameLoop {
public:
    /// What a frame does, in this order. Start hooks, updates, suspended steps and the end of destroyed
    /// objects are done by the objects themselves; the layers for input, motion and drawing add themselves to
    /// their phase.
    enum EPhase {
        INPUT,
        START,
        UPDATE,
        ROUTINES,
        TWEENS,
        ANIMATION,
        LATE_UPDATE,
        DRAW,
        DESTROY,
        PHASE_COUNT
    };
    static Event<>& Phase(EPhase inPhase);

    /// One frame.
    static void Step();
    static void Steps(int inCount);
    /// Frames at display speed, or without waiting when the time is fixed, until Quit is called.
    static void Run();
    /// Run makes no more frames a second than this: 60, unless set.
    static void SetRate(int inFramesPerSecond);
    static void Quit();

    /// Tells all components; in the background no frames are run.
    static void SetFocus(bool inHasFocus);
    static void SetPaused(bool inIsPaused);

    /// Calls it; an error that escapes is logged and ends only this call.
    template <class F> static void Guard(F&& inCall) noexcept
    {
        try {
            inCall();
        } catch (const std::exception& error) {
            Report(error.what());
        } catch (...) {
            Report("unknown error");
        }
    }

private:
    static void Report(const char* inError) noexcept;
};
