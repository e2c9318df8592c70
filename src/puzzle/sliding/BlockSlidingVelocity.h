#pragma once

/// How fast a block slides: it speeds up from the start, never covers more than a part of a cell in a frame,
/// and keeps some of its speed for three frames after landing. Units a second.
class BlockSlidingVelocity {
public:
    /// A slide begins; what is left of the last one counts when it is more.
    void WarmUp(float inSpeed);
    /// The next frame; gives the distance to move. The steps are even, and the last one ends with the way.
    float Advance(float inDelta, float inWayLeft);
    /// Takes on the speed of a slower block ahead.
    void ResetCurrentVelocity(float inSpeed) { _currentVelocity = inSpeed; }

    /// The block has landed; each `SlowDown` after it is a frame. False when it rests.
    void InitSlowDownForce();
    bool SlowDown();

    float Speed() const { return _currentVelocity; }

private:
    float Step(float inDelta);

    float _initialSpeed = 0, _currentVelocity = 0;
    float _slowDownForce = 0;
    /// A distance that the first frame covers in addition, so that the start is seen.
    float _push = 0;
};
