#include "puzzle/sliding/BlockSlidingVelocity.h"
#include "foundation/settings/GameConfig.h"

void BlockSlidingVelocity::WarmUp(float inSpeed)
{
    const float speed = std::max(inSpeed, _currentVelocity);
    *this = {};
    _initialSpeed = _currentVelocity = speed;
    _push = GameConfig::BLOCK_WIDTH / 60.0f;
}

// A last step that is cut at the cell would be seen as a stutter at every cell, so all are shortened alike.
float BlockSlidingVelocity::Advance(float inDelta, float inWayLeft)
{
    const float step = std::max(Step(inDelta), 0.0f);
    float steps = step;
    for (BlockSlidingVelocity next = *this; steps < inWayLeft;) {
        const float more = next.Step(inDelta);
        // The test panel can take all speed away.
        if (more <= 0)
            return step;
        steps += more;
    }
    return steps > 0 ? inWayLeft * (step / steps) : 0;
}

float BlockSlidingVelocity::Step(float inDelta)
{
    const float before = std::max(_initialSpeed, _currentVelocity);
    _currentVelocity = before + GameConfig::BLOCK_SLIDING_ACCELERATION * inDelta;
    return std::min((before + _currentVelocity) / 2 * inDelta + std::exchange(_push, 0.0f),
                    GameConfig::BLOCK_SLIDING_MAX_DISTANCE_PER_FRAME * inDelta);
}

void BlockSlidingVelocity::InitSlowDownForce()
{
    _slowDownForce = _currentVelocity * 0.01f;
}

bool BlockSlidingVelocity::SlowDown()
{
    _slowDownForce *= 3;
    _currentVelocity = std::max(0.0f, _currentVelocity - _slowDownForce);
    return _currentVelocity > 0;
}
