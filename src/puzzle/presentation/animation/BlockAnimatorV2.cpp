/*
 * Plays a block's clips and sees to it that the trigger is reported before the end. Animate stores
 * both callbacks and may start a timer; the clip's events and that timer then meet in
 * InvokeTriggerCallback, which empties the slots. A landing is moved by a routine instead, with
 * the animator switched off. Clear makes the picture ready for another use.
 */
#include "puzzle/presentation/animation/BlockAnimatorV2.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/SortingLayerName.h"
#include "puzzle/board/Block.h"
#include "puzzle/presentation/animation/BlockCommonAnimator.h"
#include "puzzle/presentation/animation/BlockPainter.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/sliding/BlockSlider.h"

COMPONENT(BlockAnimatorV2);

void BlockAnimatorV2::Fields(FieldList& f)
{
    f("picture", _renderer);
}

void BlockAnimatorV2::OnCreate()
{
    if (const auto twin = sceneObject().FindAnywhere("sub_picture"))
        _subRenderer = twin->GetComponent<SpriteRenderer>();
}

Ref<Transform> BlockAnimatorV2::baseTransform() const
{
    if (const auto base = sceneObject().Find("base"))
        return base->transform();
    return _renderer ? &_renderer->transform() : nullptr;
}

// ---- Motions

void BlockAnimatorV2::Animate(std::string_view inState, Callback<> onComplete, Callback<> onTriggered)
{
    Animate(inState, std::move(onComplete), std::move(onTriggered), GameConfig::BLOCK_SLIDING_DELAY_AFTER_FX);
}

void BlockAnimatorV2::Animate(std::string_view inState, Callback<> onComplete, Callback<> onTriggered,
                              float inTriggerDelay)
{
    // Ends a landing that still moves the picture. The old timer must go too, or it would fire the
    // new motion's trigger too early.
    StopAllRoutines();
    _triggerTimer.Stop();
    _onComplete = std::move(onComplete);
    _onTriggered = std::move(onTriggered);
    _completeRequired = false;
    // Without a trigger callback, a delay or the setting there is no timer, and the clip's own
    // event or its end gives the trigger.
    _isTriggerDue = _onTriggered && inTriggerDelay > 0 && GameConfig::BLOCK_SLIDING_TIME_BASE_ENABLE;
    if (_isTriggerDue)
        _triggerTimer = StageRun::Later(inTriggerDelay, {this, &BlockAnimatorV2::InvokeTriggerCallback});
    const auto animator = GetComponent<Animator>();
    animator->SetEnabled(true);
    animator->Play(inState);
}

// A callback is taken out of its slot before it is called: it may start the next motion.

void BlockAnimatorV2::InvokeTriggerCallback()
{
    // Lowered before the call, since the callback may start a motion that raises it again. That
    // motion also resets _completeRequired, so the check below won't end it by mistake.
    _isTriggerDue = false;
    std::exchange(_onTriggered, {})();
    if (std::exchange(_completeRequired, false))
        std::exchange(_onComplete, {})();
}

// With a delay of 0.25 s, a clip that ends at 0.1 s is noted here and completed by the timer at
// 0.25 s, after the trigger. One that ends at 0.6 s finds the trigger gone and completes at once.
void BlockAnimatorV2::OnCompleteCallback()
{
    _completeRequired = true;
    if (!_isTriggerDue)
        InvokeTriggerCallback();
}

void BlockAnimatorV2::OnTriggeredCallback()
{
    // While the timer runs the clip's event is ignored, or the trigger would come early.
    if (!_isTriggerDue)
        std::exchange(_onTriggered, {})();
}

void BlockAnimatorV2::CutionAnimation()
{
    using namespace GameConfig;
    const Ref<Transform> base = baseTransform();
    if (BLOCK_CUTSION_TIME <= 0 || !base)
        return;
    // A running animator would compete with the routine for the same transform.
    StopAnimation();
    // Without a slider the block counts as coming straight down, so it bounces rather than rocks.
    const int direction =
        block && block->Slider() ? block->Slider()->MovingDirection() : int(EDirection::BOTTOM);
    StartRoutine(BlockCommonAnimator::Co_Cution(
        *base, direction,
        {BLOCK_CUTION_HEIGHT_1, BLOCK_CUTION_HEIGHT_2, BLOCK_CUTION_HEIGHT_3, BLOCK_CUTION_HEIGHT_4}));
}

void BlockAnimatorV2::StopAnimation()
{
    const auto animator = GetComponent<Animator>();
    animator->Stop();
    animator->SetEnabled(false);
}

void BlockAnimatorV2::Clear()
{
    StopAnimation();
    GetComponent<Animator>()->Rebind();
    StopAllRoutines();
    // Drops an end that was waiting for the timer; the timer itself isn't stopped.
    _completeRequired = false;
    block = nullptr;
    if (!_renderer)
        return;
    Tween::KillAll(*_renderer);
    _renderer->SetColor({});
    _renderer->sceneObject().SetActive(true);
    _renderer->SetSortingLayer(SortingLayerName::DEFAULT);
}

// ---- The picture

void BlockAnimatorV2::SetType(int inType)
{
    BlockPainter::Draw(_renderer, inType);
    // Copied rather than painted again, because some kinds draw their picture by chance and the
    // two could differ.
    if (_subRenderer)
        _subRenderer->SetSprite(_renderer->GetSprite());
}

void BlockAnimatorV2::DrawSpriteByName(std::string_view inName)
{
    BlockPainter::DrawSpriteByName(_renderer, inName);
    BlockPainter::DrawSpriteByName(_subRenderer, inName);
}

void BlockAnimatorV2::SetRendererEnable(bool isEnabled)
{
    if (_renderer)
        _renderer->SetEnabled(isEnabled);
}
