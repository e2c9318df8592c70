#pragma once
#include "engine/motion/Animator.h"
#include "foundation/lifetimes/DelayedCall.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class Block;
class SpriteRenderer;

/// The picture of a block and its motions, beside an `Animator`. A motion has two moments that the rules wait
/// for: triggered, when others may slide into the cell, and complete. Triggered always comes first: 0.25 s
/// after the start, whatever the clip does.
///
/// Beside its "picture" a template may have a "sub_picture", which shows the same sprite, and a "base", which
/// holds all that moves together.
class BlockAnimatorV2 : public MRVBehaviour {
public:
    /// Replaces the motion before, whose callbacks are dropped.
    void Animate(std::string_view inState, Callback<> onComplete = {}, Callback<> onTriggered = {});
    /// With a trigger after so many seconds; with 0 at the clip's event or end.
    void Animate(std::string_view inState, Callback<> onComplete, Callback<> onTriggered,
                 float inTriggerDelay);
    /// A landing without a clip, in the direction in which the block came.
    void CutionAnimation();
    void StopAnimation();
    /// Still, white and in its usual layer. A trigger that is due still comes.
    void Clear();

    void SetType(int inType);
    void DrawSpriteByName(std::string_view inName);
    void SetRendererEnable(bool isEnabled);
    Ref<SpriteRenderer> Renderer() const { return _renderer; }
    /// The "base", else the picture; none without both.
    Ref<Transform> baseTransform() const;
    /// Whose picture it is.
    Ref<Block> block;

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override
    {
        m("OnCompleteCallback", &BlockAnimatorV2::OnCompleteCallback);
        m("OnTriggeredCallback", &BlockAnimatorV2::OnTriggeredCallback);
        m("CutionAnimation", &BlockAnimatorV2::CutionAnimation);
    }

protected:
    void OnCreate() override;

private:
    void OnCompleteCallback();
    void OnTriggeredCallback();
    void InvokeTriggerCallback();

    Ref<SpriteRenderer> _renderer, _subRenderer;
    Callback<> _onTriggered, _onComplete;
    DelayedCallObject _triggerTimer;
    bool _isTriggerDue = false;
    /// The clip ended before the trigger.
    bool _completeRequired = false;
};
