#include "puzzle/presentation/effects/EffectAnimation.h"
#include "engine/Clock.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Tween.h"
#include "puzzle/presentation/animation/AnimationObject.h"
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

void EffectAnimation::Methods(MethodList& m)
{
    using Self = EffectAnimation;
    m("EndFrame", &Self::EndFrame)("EndFrameNotDispose", &Self::EndFrameNotDispose);
    m("OnTriggerEvent", &Self::OnTriggerEvent)("PlaySound", &Self::PlaySound)("DestroyEffect",
                                                                              &Self::DestroyEffect);
    m("SetSkeletonData", static_cast<void (Self::*)(std::string_view)>(&Self::SetSkeletonData));
    m("SetSkeletonAnimation", &Self::SetSkeletonAnimation);
}

void EffectAnimation::SetStateName(std::string_view inState)
{
    _isPlaying = true;
    sceneObject().SetActive(true);
    _particleStart.Stop();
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

void EffectAnimation::Clear()
{
    _isPlaying = autoDestroy = false;
    callback = onEvent = {};
    _loopCount = 0;
    maxLoopCount = 1;
    _particleStart.Stop();
    SetParticlesActive(false);
    Tween::KillAll(transform());
    const Vec3 scale = transform().LocalScale();
    transform().SetLocalScale({std::abs(scale.x), std::abs(scale.y), scale.z});
    transform().SetLocalAngle(0);
}

// ---- The events of its clips

bool EffectAnimation::EndCycle()
{
    _particleStart.Stop();
    SetParticlesActive(false);
    return _isPlaying && maxLoopCount != -1 && ++_loopCount >= maxLoopCount;
}

void EffectAnimation::EndFrame()
{
    if (!EndCycle())
        return;
    if (autoDestroy)
        return DestroyEffect();
    std::exchange(callback, {})();
    EffectPool::It().ReturnPool(*this);
}

void EffectAnimation::EndFrameNotDispose()
{
    if (EndCycle())
        Callback<>{callback}();
}

void EffectAnimation::PlaySound(std::string_view inSounds)
{
    AnimationObject::PlaySounds(inSounds);
}

void EffectAnimation::DestroyEffect()
{
    EffectPool::It().DestroyEffect(*this);
}

void EffectAnimation::SetSkeletonData(std::string_view inAnimationAtSkin, bool isLoop)
{
    Figure& figure = *sceneObject().GetComponentBelow<Figure>();
    const size_t at = inAnimationAtSkin.find('@');
    figure.SetSkin(inAnimationAtSkin.substr(at + 1));
    figure.SetAnimation(
        figure.HasAnimation(inAnimationAtSkin) ? inAnimationAtSkin : inAnimationAtSkin.substr(0, at), isLoop);
}

void EffectAnimation::SetSkeletonAnimation(std::string_view inAnimation)
{
    sceneObject().GetComponentBelow<Figure>()->SetAnimation(inAnimation, false);
}
