#pragma once
#include "engine/SceneObject.h"
#include "foundation/lifetimes/DelayedCall.h"

/// One for each kind of thing: of those that are hit in one frame, each throws its bits a step later than the
/// one before.
class StaggerClock {
public:
    explicit constexpr StaggerClock(float inStep) : _step(inStep) {}
    /// In seconds; 0 for the first of a frame.
    float NextDelay();

private:
    float _step, _delay = 0;
    int64_t _frame = -1;
};

/// Switches the swarms of one thing on when its turn has come, and off again.
class StaggeredParticles : public Tracked {
public:
    /// In place of those before.
    void Start(StaggerClock& ioClock, std::vector<Ref<SceneObject>> inSwarms);
    void Stop();

private:
    void SetActive(bool isActive);

    std::vector<Ref<SceneObject>> _swarms;
    DelayedCallObject _start;
};
