#include "puzzle/rules/BlockSlidingVelocity.h"
#include "foundation/GameConfig.h"

void BlockSlidingVelocity::WarmUp(float inSpeed)
{
    const float speed = std::max(inSpeed, _currentVelocity);
    *this = {};
    _initialSpeed = _currentVelocity = speed;
}

float BlockSlidingVelocity::Advance(float inDelta)
{
    // A push at the start, so that the first frame is seen.
    constexpr float FIRST_STEP = GameConfig::BLOCK_WIDTH / 60.0f;
    const float acceleration = float(GameConfig::BLOCK_SLIDING_ACCELERATION);
    _movingTotalDuration += inDelta;
    _currentVelocity = _initialSpeed + acceleration * _movingTotalDuration;
    const float before = _movingTotalDistance;
    _movingTotalDistance =
        FIRST_STEP +
        (_currentVelocity * _currentVelocity - _initialSpeed * _initialSpeed) / (2 * acceleration);
    return std::min(_movingTotalDistance - before,
                    GameConfig::BLOCK_SLIDING_MAX_DISTANCE_PER_FRAME * inDelta);
}

void BlockSlidingVelocity::ResetCurrentVelocity(float inSpeed)
{
    _currentVelocity = inSpeed;
    _movingTotalDistance = 0;
    _movingTotalDuration = std::max(0.0f, (inSpeed - _initialSpeed) / GameConfig::BLOCK_SLIDING_ACCELERATION);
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
