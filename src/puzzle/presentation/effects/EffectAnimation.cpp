#include "puzzle/presentation/effects/EffectAnimation.h"
#include "engine/Clock.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "puzzle/presentation/effects/EffectPool.h"
#include "puzzle/session/StageRun.h"

COMPONENT(EffectAnimation);

namespace {
/// How long particles wait: those of each effect a little longer than those of the one before it in the same
/// frame. A blast over the whole board is still one blast.
float GetParticleDelay()
{
    constexpr float STEP = 0.01f, LONGEST = 0.1f;
    static int64_t frame = -1;
    static float delay = 0;
    delay = frame == Clock::Frame() ? std::min(delay + STEP, LONGEST) : 0;
    frame = Clock::Frame();
    return delay;
}
} // namespace

void EffectAnimation::OnCreate()
{
    _particleSystemList = sceneObject().GetComponentsBelow<ParticleSystem>();
    SetParticlesActive(false);
}

void EffectAnimation::Play(std::string_view inState, Callback<> onEnd)
{
    _isPlaying = true;
    _onEnd = std::move(onEnd);
    GetComponent<Animator>()->Play(inState);
    _particleStart = StageRun::Later(GetParticleDelay(), {this, [this] { SetParticlesActive(true); }});
}

void EffectAnimation::SetParticlesActive(bool isActive)
{
    for (const auto& particles : _particleSystemList)
        particles->sceneObject().SetActive(isActive);
}

void EffectAnimation::SetTextureSheet(int inColor)
{
    for (const auto& particles : _particleSystemList)
        if (particles->HasSheet())
            particles->SetFrame(inColor);
}

void EffectAnimation::EndFrame()
{
    if (!_isPlaying)
        return;
    std::exchange(_onEnd, {})();
    EffectPool::It().ReturnPool(*this);
}

void EffectAnimation::Clear()
{
    _isPlaying = false;
    _onEnd = {};
    _particleStart.Stop();
    SetParticlesActive(false);
    Tween::KillAll(transform());
}
