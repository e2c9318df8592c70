#pragma once
#include "puzzle/presentation/animation/AnimationObject.h"

class SpriteRenderer;

// Two simpler animators for templates of blocks, whose clips tell the trigger themselves. Motions are of
// `EBlockAnimationType`; after a burst none is played until they are cleared.

class BlockAnimationObject : public AnimationObject {
public:
    void Animate(int inType, Callback<> onComplete = {}, Callback<> onTriggered = {});
    void Animate(std::string_view inState, Callback<> onComplete = {}, Callback<> onTriggered = {})
    {
        Play(inState, std::move(onComplete), std::move(onTriggered));
    }
    void Clear() override;
    Ref<SpriteRenderer> Renderer() const { return _renderer; }
    void Fields(FieldList& f) override;

private:
    Ref<SpriteRenderer> _renderer;
    bool _isExplosing = false;
};

/// With a trail of its own.
class BlockAnimator : public MRVBehaviour {
public:
    void Animate(int inType, Callback<> onEnd = {});
    void DisplayIdleOnFloatingObject();
    void DisplaySinkEffect(Callback<> onEnd);
    void StopAnimation();
    void AnimateTrail();
    void StopTrail();
    void Clear();
    Callback<> OnSlidingTriggered;

    void Fields(FieldList& f) override { f("trail", _trailAnimator); }
    void Methods(MethodList& m) override
    {
        m("OnAnimationComplete", &BlockAnimator::OnAnimationComplete);
        m("OnStartSlidingTriggered", &BlockAnimator::OnStartSlidingTriggered);
    }

private:
    void Play(int inType, Callback<> onEnd);
    void Rest();
    void OnAnimationComplete();
    void OnStartSlidingTriggered() { OnSlidingTriggered(); }

    Ref<Animator> _trailAnimator;
    Callback<> _endCallback;
    bool _isExplosing = false;
};
