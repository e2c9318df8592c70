#include "puzzle/presentation/animation/BlockAnimatorV2.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/SortingLayerName.h"
#include "puzzle/presentation/animation/BlockPainter.h"
#include "puzzle/session/StageRun.h"

COMPONENT(BlockAnimatorV2);

void BlockAnimatorV2::Fields(FieldList& f)
{
    f("picture", _renderer);
}

void BlockAnimatorV2::Animate(std::string_view inState, Callback<> onComplete, Callback<> onTriggered)
{
    _triggerTimer.Stop();
    _onComplete = std::move(onComplete);
    _onTriggered = std::move(onTriggered);
    _completeRequired = false;
    _isTriggerDue = bool(_onTriggered);
    if (_isTriggerDue)
        _triggerTimer = StageRun::Later(GameConfig::BLOCK_SLIDING_DELAY_AFTER_FX,
                                        {this, &BlockAnimatorV2::InvokeTriggerCallback});
    const auto animator = GetComponent<Animator>();
    animator->SetEnabled(true);
    animator->Play(inState);
}

// Both take a callback out of its slot before they call it: it may start the next motion.

void BlockAnimatorV2::InvokeTriggerCallback()
{
    _isTriggerDue = false;
    std::exchange(_onTriggered, {})();
    if (std::exchange(_completeRequired, false))
        std::exchange(_onComplete, {})();
}

void BlockAnimatorV2::OnCompleteCallback()
{
    if (_isTriggerDue)
        _completeRequired = true;
    else
        std::exchange(_onComplete, {})();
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
    _completeRequired = false;
    if (!_renderer)
        return;
    Tween::KillAll(*_renderer);
    _renderer->SetColor({});
    _renderer->SetSortingLayer(SortingLayerName::DEFAULT);
}

void BlockAnimatorV2::SetType(int inType)
{
    BlockPainter::Draw(_renderer, inType);
}

void BlockAnimatorV2::DrawSpriteByName(std::string_view inName)
{
    BlockPainter::DrawSpriteByName(_renderer, inName);
}
