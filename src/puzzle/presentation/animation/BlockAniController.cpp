/*
 * Puts a picture under a block and turns numbered motions into states of that picture's animator.
 * Animate decides whether a motion is taken, the first Play finds its label, and the second hands
 * it to the animator with a delay for the trigger. Once a burst has begun, further motions are
 * refused until Clear.
 */
#include "puzzle/presentation/animation/BlockAniController.h"
#include "engine/Template.h"
#include "engine/draw/SpriteRenderer.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/presentation/animation/BlockAnimatorV2.h"
#include "puzzle/presentation/animation/EBlockAnimationTypeUtil.h"

BlockAniController::BlockAniController(SceneObject& inBlock, int inType, std::string_view inTemplate)
    : _type(inType)
{
    const auto picture = Template::Instantiate(inTemplate, inBlock);
    // Without a picture _animator stays empty, which the other methods check for.
    if (!picture)
        return;
    // Just in front of what else the block carries.
    picture->transform().SetLocalPosition({0, 0, -0.001f});
    _animator = picture->GetComponent<BlockAnimatorV2>();
    _animator->SetType(inType);
    _animator->StopAnimation();
}

void BlockAniController::Animate(int inAnimationType, Callback<> onComplete, Callback<> onTriggered)
{
    // Noted before the check, so a motion refused during a burst is recorded here too.
    _lastAnimationType = inAnimationType;
    if (_isExplosing)
        return;
    // Must be set before Play, which picks the trigger's delay by it.
    _isExplosing = EBlockAnimationTypeUtil::IsExplosionAnimation(inAnimationType);
    Play(inAnimationType, std::move(onComplete), std::move(onTriggered));
    // The animator's Clear puts the picture back into the default layer.
    if (inAnimationType == EBlockAnimationType::JUMP)
        ChangeSortingLayer("Effect");
}

void BlockAniController::Play(int inAnimationType, Callback<> onComplete, Callback<> onTriggered)
{
    Play(EBlockAnimationTypeUtil::GetLabel(inAnimationType), std::move(onComplete), std::move(onTriggered));
}

void BlockAniController::Play(std::string_view inState, Callback<> onComplete, Callback<> onTriggered)
{
    if (_animator)
        return _animator->Animate(inState, std::move(onComplete), std::move(onTriggered),
                                  _isExplosing ? GameConfig::BLOCK_SLIDING_DELAY_AFTER_NORMAL_MATCH
                                               : GameConfig::BLOCK_SLIDING_DELAY_AFTER_FX);
    // Nothing will play, so both moments come at once, in their usual order and before Animate
    // returns.
    onTriggered();
    onComplete();
}

void BlockAniController::SetType(int inType)
{
    _type = inType;
    if (_animator)
        _animator->SetType(inType);
}

void BlockAniController::Clear()
{
    _isExplosing = false;
    if (_animator)
        _animator->Clear();
}

void BlockAniController::Stop()
{
    if (_animator)
        _animator->StopAnimation();
}

void BlockAniController::ChangeSortingLayer(std::string_view inName)
{
    if (_animator && _animator->Renderer())
        _animator->Renderer()->SetSortingLayer(inName);
}
