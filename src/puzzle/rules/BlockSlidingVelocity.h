#pragma once

/// How fast a block slides: it speeds up from the start, never covers more than a part of a cell in a frame,
/// and keeps some of its speed for three frames after landing. Units a second.
class BlockSlidingVelocity {
public:
    /// A slide begins; what is left of the last one counts when it is more.
    void WarmUp(float inSpeed);
    /// The next frame; gives the distance to move.
    float Advance(float inDelta);
    /// Slower ones are ahead.
    void ResetCurrentVelocity(float inSpeed);

    /// The block has landed; each `SlowDown` after it is a frame. False when it rests.
    void InitSlowDownForce();
    bool SlowDown();

    float Speed() const { return _currentVelocity; }

private:
    float _initialSpeed = 0, _currentVelocity = 0;
    float _slowDownForce = 0;
    float _movingTotalDuration = 0, _movingTotalDistance = 0;
};
