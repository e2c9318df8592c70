#pragma once
#include "engine/motion/Animator.h"
#include "foundation/lifetimes/DelayedCall.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class SpriteRenderer;

/// The picture of a block and its motions, beside an `Animator`. A motion has two moments that the rules wait
/// for: triggered, when others may slide into the cell, and complete. Triggered always comes first: 0.25 s
/// after the start, whatever the clip does.
class BlockAnimatorV2 : public MRVBehaviour {
public:
    /// Replaces the motion before, whose callbacks are dropped.
    void Animate(std::string_view inState, Callback<> onComplete = {}, Callback<> onTriggered = {});
    void StopAnimation();
    /// Still, white and in its usual layer. A trigger that is due still comes.
    void Clear();

    void SetType(int inType);
    void DrawSpriteByName(std::string_view inName);

    Ref<SpriteRenderer> Renderer() const { return _renderer; }

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override { m("OnCompleteCallback", &BlockAnimatorV2::OnCompleteCallback); }

private:
    void OnCompleteCallback();
    void InvokeTriggerCallback();

    Ref<SpriteRenderer> _renderer;
    Callback<> _onTriggered, _onComplete;
    DelayedCallObject _triggerTimer;
    bool _isTriggerDue = false;
    /// The clip ended before the trigger.
    bool _completeRequired = false;
};
