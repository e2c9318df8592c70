/*
 * Runs the state and animations of a pad, and of the effects shown on pads. `Sink` and `Rise`
 * change `Sinked` at once and let the animation follow, so the rules see the new state before the
 * picture does. The effect class wakes in `SetStateName` and goes back to rest in `Clear`.
 */
#include "puzzle/objects/water/FloatingObject.h"
#include "base/Text.h"
#include "engine/motion/Animator.h"
#include "puzzle/cells/EBoardObjectType.h"
#include "puzzle/presentation/animation/AnimationObject.h"
#include "puzzle/presentation/animation/BlockAnimatorV2.h"
#include "puzzle/session/StageSound.h"

COMPONENT(FloatingObject);
COMPONENT(FloatingObjectEffectAnimation);

void FloatingObject::Init(int inIndex, int inType)
{
    Index = inIndex;
    Type = inType;
    Sinked = IsMoving = false;
    // Pads are pooled, and one may come back with the scale that an unfinished `Drift::SinkRise`
    // left.
    transform().SetLocalScale(1);
    sceneObject().SetActive(true);
}

void FloatingObject::Draw()
{
    if (EFloatingObjectTypeUtil::HasAnimator(Type))
        GetComponent<BlockAnimatorV2>()->DrawSpriteByName(Text::Format("floatingObject_{0}", Type));
}

void FloatingObject::Sink(Callback<> inCallback)
{
    Sinked = true;
    // The caller is served by the trigger in the middle of the animation, the hiding by its end.
    Animate("Close", {this, [this] { sceneObject().SetActive(false); }}, std::move(inCallback));
}

void FloatingObject::Rise(Callback<> inCallback)
{
    // `Sink` left the object inactive, so it has to be switched on before its animation starts.
    sceneObject().SetActive(true);
    StageSound::Play("Block_Lotus_Appear");
    Sinked = false;
    Animate("Open", {this, [=, this] {
                         Animate("Idle");
                         inCallback();
                     }});
}

void FloatingObject::Animate(std::string_view inMotion, Callback<> onComplete, Callback<> onTriggered)
{
    // Type 3 with "Close" gives the state "FX1_FloatingObject_3_Close".
    GetComponent<BlockAnimatorV2>()->Animate(Text::Format("FX1_FloatingObject_{0}_{1}", Type, inMotion),
                                             std::move(onComplete), std::move(onTriggered));
}

// ---- Effects on pads

void FloatingObjectEffectAnimation::Methods(MethodList& m)
{
    m("EndFrame", &FloatingObjectEffectAnimation::EndFrame)("PlaySound",
                                                            &FloatingObjectEffectAnimation::PlaySound);
}

void FloatingObjectEffectAnimation::OnCreate()
{
    GetComponent<Animator>()->Stop();
}

void FloatingObjectEffectAnimation::SetStateName(std::string_view inState)
{
    sceneObject().SetActive(true);
    SetEnabled(true);
    GetComponent<Animator>()->Play(inState);
}

void FloatingObjectEffectAnimation::Clear()
{
    const Vec3 scale = transform().LocalScale();
    // Undoes mirroring but keeps the size: a scale of (-2, 1, 1) becomes (2, 1, 1).
    transform().SetLocalScale({std::abs(scale.x), std::abs(scale.y), scale.z});
    transform().SetLocalAngles({});
    SetEnabled(false);
    GetComponent<Animator>()->Stop();
}

void FloatingObjectEffectAnimation::PlaySound(std::string_view inSoundKey)
{
    AnimationObject::PlaySounds(inSoundKey);
}
