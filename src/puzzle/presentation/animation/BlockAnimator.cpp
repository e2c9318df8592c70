/*
 * Plays motions by number on the animator of a block's template, in two variants. Both refuse
 * numbered motions through Animate after a burst, until Clear lifts the flag. The second also runs
 * a separate trail, and keeps a single callback for the end of the clip.
 */
#include "puzzle/presentation/animation/BlockAnimator.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/presentation/animation/EBlockAnimationTypeUtil.h"

COMPONENT(BlockAnimationObject);
COMPONENT(BlockAnimator);

using namespace EBlockAnimationTypeUtil;

void BlockAnimationObject::Fields(FieldList& f)
{
    f("picture", _renderer);
}

void BlockAnimationObject::Animate(int inType, Callback<> onComplete, Callback<> onTriggered)
{
    if (_isExplosing)
        return;
    _isExplosing = IsExplosionAnimation(inType);
    Play(GetLabel(inType), std::move(onComplete), std::move(onTriggered));
}

void BlockAnimationObject::Clear()
{
    AnimationObject::Clear();
    _isExplosing = false;
}

// ---- The one with a trail

void BlockAnimator::Animate(int inType, Callback<> onEnd)
{
    if (_isExplosing)
        return;
    _isExplosing = IsExplosionAnimation(inType);
    Play(inType, std::move(onEnd));
}

// Goes straight to Play, past the check for a burst, as the sink effect does.
void BlockAnimator::DisplayIdleOnFloatingObject()
{
    Play(LEAF_IDLE, {});
}

void BlockAnimator::DisplaySinkEffect(Callback<> onEnd)
{
    Play(LEAF_CLOSE, std::move(onEnd));
}

void BlockAnimator::Play(int inType, Callback<> onEnd)
{
    _endCallback = std::move(onEnd);
    GetComponent<Animator>()->Play(GetLabel(inType));
}

void BlockAnimator::OnAnimationComplete()
{
    // Rest comes first: the callback may start the next motion, which a later Rest would stop. The
    // callback is taken out of its slot beforehand, so one that it sets for that motion is kept.
    Rest();
    std::exchange(_endCallback, {})();
}

void BlockAnimator::StopAnimation()
{
    GetComponent<Animator>()->Stop();
}

void BlockAnimator::Rest()
{
    StopAnimation();
    GetComponent<Animator>()->Rebind();
}

void BlockAnimator::AnimateTrail()
{
    _trailAnimator->sceneObject().SetActive(true);
    _trailAnimator->Play("FX1_blocktrail1");
}

void BlockAnimator::StopTrail()
{
    _trailAnimator->Stop();
    _trailAnimator->sceneObject().SetActive(false);
}

void BlockAnimator::Clear()
{
    _isExplosing = false;
    Rest();
    StopTrail();
}
