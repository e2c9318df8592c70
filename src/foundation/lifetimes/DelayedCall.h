#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

/// Names one delayed call. Stopping does nothing once the call has run or was stopped.
class DelayedCallObject {
public:
    void Stop() const;
    /// False when the callback ran inside `Call`.
    explicit operator bool() const { return _number != 0; }

private:
    friend class DelayedCall;
    uint64_t _number = 0;
};

/// Runs callbacks after a delay in seconds of the game's time. They go on over changes of scenes, unless they
/// belong to a stage: those carry its number and are dropped with it.
///
///     DelayedCall::Instance().Call(0.4f, {this, &BlockRemovalManager::ReleaseCells}, stageNumber);
class DelayedCall : public MRVBehaviour {
public:
    static constexpr int NO_STAGE = 0;
    static DelayedCall& Instance();

    /// A delay of 0 or less runs the callback inside this call. Otherwise it runs in the first frame that
    /// finds more than the delay in the sum of the frames before it: at 4 frames a second, 0.5 s are over in
    /// the fourth.
    DelayedCallObject Call(float inTime, Callback<> inCallback, int inStage = NO_STAGE);
    /// In the next frame; one later when this frame's updates are over.
    DelayedCallObject CallOneFrame(Callback<> inCallback, int inStage = NO_STAGE);
    void Stop(DelayedCallObject inCall);
    /// Drops the calls of a stage without running them.
    void StopStage(int inStage);
    /// Drops all calls without running them.
    void Dispose();

protected:
    void OnCreate() override;

private:
    struct Scheduled {
        /// 0 once it has run or was stopped.
        uint64_t number;
        float elapsed, target;
        int stage;
        Callback<> onEnd;
    };
    DelayedCallObject Schedule(float inTime, Callback<> inCallback, int inStage);
    template <class F> void Drop(F inIsMeant);
    void Advance();

    std::vector<Scheduled> _calls;
    uint64_t _lastNumber = 0;
};
