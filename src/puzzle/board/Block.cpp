/*
 * Runs one block of the board from its setup until it returns to the pool. InitData sets its place
 * and type and gets an animation controller for the type. Sliding, clips and shared effects are
 * left to helpers, some of which a block may lack, so most methods have a plain way without them.
 * Callers learn through callbacks when a motion ends or a cell becomes free. Clear brings a used
 * block back to a neutral state, and Init must follow before it has a place again.
 */
#include "puzzle/board/Block.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/BoardSize.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/presentation/animation/BlockAniControllerFactory.h"
#include "puzzle/presentation/animation/BlockAnimatorV2.h"
#include "puzzle/presentation/animation/BlockCommonAnimator.h"
#include "puzzle/presentation/animation/BlockPainter.h"
#include "puzzle/presentation/animation/EBlockAnimationTypeUtil.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/hud/InGameMissionUI.h"
#include "puzzle/removal/ComboMatchManager.h"
#include "puzzle/removal/CrossBlockManager.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/sliding/BlockSlider.h"

COMPONENT(Block);

Block::Block() = default;
Block::~Block() = default;

bool Block::IsSliding() const
{
    return _slider && _slider->IsSliding();
}

int Block::PlaceIndex() const
{
    // A sliding block counts for the cell it is heading for, not for the one it left.
    return IsSliding() ? _slider->DstIndex() : Index;
}

Ref<BlockAnimatorV2> Block::Picture() const
{
    return _aniController ? _aniController->BlockAnimator() : nullptr;
}

Ref<SpriteRenderer> Block::Renderer() const
{
    const auto picture = Picture();
    // Blocks without an animator are drawn by a renderer somewhere below their object.
    return picture ? picture->Renderer() : sceneObject().GetComponentBelow<SpriteRenderer>();
}

// ---- Its lives

void Block::Init(int inIndex, int inType)
{
    InitData(inIndex, inType);
}

void Block::InitData(int inIndex, int inType)
{
    Index = inIndex;
    Type = inType;
    // The slider is made once and kept, even when the block later becomes a type that can't slide.
    if (EBlockTypeUtil::IsSlidableBlock(inType) && !_slider)
        _slider = std::make_unique<BlockSlider>(*this);
    InitAnimator(inType);
}

void Block::InitAnimator(int inType)
{
    SetAniController(BlockAniControllerFactory::Create(sceneObject(), inType));
}

void Block::SetAniController(std::unique_ptr<BlockAniController> inController)
{
    _aniController = std::move(inController);
    // The new controller brings its own picture, which has to be told whose it is.
    if (const auto picture = Picture())
        picture->block = this;
}

void Block::Clear()
{
    // This comes first, while the block still has its index and flags for the combo list to go by.
    if (ComboDirty)
        ComboMatchManager::It().RemoveBlockOnComboList(*this);
    Index = -1;
    IsRemoving = IsGettingAttack = IsAttacking = IsCreatingSpecial = ComboDirty = _isSinking = false;
    // Running tweens are stopped before scale and angle are reset, or they would go on changing
    // them.
    Tween::KillAll(transform());
    transform().SetLocalScale(1);
    transform().SetLocalAngle(0);
    StopTrailEffect();
    if (_commonAnimator)
        _commonAnimator->Clear();
    if (_aniController)
        _aniController->Clear();
    // Repeated after the controller's Clear, so that the picture surely points to this block when
    // it is used again.
    if (const auto picture = Picture())
        picture->block = this;
    if (_slider)
        _slider->Clear();
}

// ---- Hits

void Block::GetAttacked()
{
    // The type moves on by one step per hit, and Draw shows the new one. Whether the block is to
    // be removed is for the caller to decide.
    Type = EBlockTypeUtil::GetNextTypeByAttack(Type);
    Draw();
}

void Block::Remove(int inAnimationType, Callback<int> onCellFree)
{
    InGameDataManager::It().AddRemovedBlockType(Type, 1);
    // A cross block is counted like the others, but the CrossBlockManager takes over the rest,
    // including onCellFree.
    if (Type == EBlockType::SPECIAL_CROSS)
        return CrossBlockManager::It().Add(*this, onCellFree);

    // Copied, because the animation frees the cell later and Clear sets Index to -1.
    const int index = Index;
    // With nothing to play, the cell is freed at once and the block goes to the pool.
    if (inAnimationType == EBlockAnimationType::REMOVE_AFTER_MOVE || !_aniController) {
        onCellFree(index);
        return InGameObjectPoolManager::It().PushBlock(this);
    }
    MoveToEffectLayer();
    // IDLE stands for "no special wish" here and becomes the default explosion.
    const bool isUsual = inAnimationType == EBlockAnimationType::IDLE;
    // The cell is freed at the clip's trigger, the block only at its end. Others can thus fill the
    // cell while the explosion is still seen in the effect layer.
    _aniController->Animate(isUsual ? int(EBlockAnimationType::EXPLOSION_DEFAULT) : inAnimationType,
                            {this, [this] { InGameObjectPoolManager::It().PushBlock(this); }},
                            {this, [=] { onCellFree(index); }});
}

void Block::MoveToEffectLayer()
{
    sceneObject().SetParent(LayerManager::It().EffectLayer->sceneObject(), EKeep::LOCAL);
}

// ---- Picture and motion

void Block::Draw()
{
    if (_aniController)
        _aniController->SetType(Type);
    else
        BlockPainter::Draw(Renderer(), Type);
}

void Block::DrawSpriteByName(std::string_view inName)
{
    if (const auto picture = Picture())
        picture->DrawSpriteByName(inName);
    else
        BlockPainter::DrawSpriteByName(Renderer(), inName);
}

void Block::SetAlpha(float inAlpha)
{
    Renderer()->SetAlpha(inAlpha);
}

void Block::AnimateBlock(int inAnimationType, Callback<> onComplete, Callback<> onTriggered)
{
    // In these cases neither callback is called, so nothing that must happen may depend on them
    // alone.
    if (IsCreatingSpecial || _isSinking ||
        (inAnimationType == EBlockAnimationType::SLIDE && !EBlockTypeUtil::HasSlideAnimation(Type)))
        return;
    if (_aniController)
        return _aniController->Animate(inAnimationType, onComplete, onTriggered);
    constexpr float SHORTEST = 0.02f;
    // Without a controller both callbacks still come, in the usual order and not within this call,
    // so callers needn't treat such blocks apart.
    StageRun::Later(SHORTEST, {this, [=] {
                                   onTriggered();
                                   onComplete();
                               }});
}

void Block::StopAnimateBlock()
{
    if (_aniController)
        _aniController->Stop();
}

void Block::SetHintBlock(int inDirection4)
{
    // The hint clips follow HINT_TOP in the order of EDirection4, so the direction is simply
    // added. The two enums must keep the same order.
    if (_aniController)
        _aniController->Animate(inDirection4 == EDirection4::NOT_DEFINED
                                    ? int(EBlockAnimationType::HINT_CENTER)
                                    : EBlockAnimationType::HINT_TOP + inDirection4);
}

void Block::UnsetHintBlock()
{
    // A block being removed is left alone: IDLE would displace the clip whose callbacks free the
    // cell and return the block.
    if (_aniController && !IsRemoving)
        _aniController->Animate(EBlockAnimationType::IDLE);
}

void Block::ShowNotSwappable(int inSrcIndex, int inDstIndex)
{
    CommonAnimator().DisplayNotSwappableAnimation(EDirectionUtil::GetDirectionAToB(inSrcIndex, inDstIndex));
}

void Block::ShowCutionAnimation(int inDirection)
{
    CommonAnimator().DisplayCutionAnimation(inDirection);
}

BlockCommonAnimator& Block::CommonAnimator()
{
    // Made on first use, since many blocks never need it. Clear resets it, but keeps it for the
    // next life.
    if (!_commonAnimator)
        _commonAnimator = std::make_unique<BlockCommonAnimator>(*this);
    return *_commonAnimator;
}

void Block::MoveTo(Vec3 inLocalPosition, float inSeconds, Callback<> onMoved)
{
    Tween::LocalMove(transform(), inLocalPosition, inSeconds).OnComplete(std::move(onMoved));
}

void Block::ScaleTo(float inScale, float inSeconds, Callback<> onScaled)
{
    Tween::Scale(transform(), inScale, inSeconds).OnComplete(std::move(onScaled));
}

void Block::Sink(float inSeconds, Callback<> onSinked)
{
    // IN_BACK makes the block swell a little before it shrinks to nothing. This doesn't set
    // _isSinking, so AnimateBlock still works meanwhile.
    Tween::Scale(transform(), 0, inSeconds).SetEase(EEase::IN_BACK).OnComplete(std::move(onSinked));
}

void Block::Rise(float inSeconds, Callback<> onRised)
{
    Tween::Scale(transform(), 1, inSeconds).SetEase(EEase::LINEAR).OnComplete(std::move(onRised));
}

void Block::DisplaySinkEffect(Callback<> onSunk)
{
    constexpr float SECONDS = 0.4f;
    // From now on AnimateBlock refuses other clips, until Clear resets this. The closing clip
    // therefore goes straight to the controller, which exists whenever there is a picture.
    _isSinking = true;
    // Kinds without that clip shrink instead.
    const auto picture = Picture();
    if (picture && picture->GetComponent<Animator>()->HasState(
                       EBlockAnimationTypeUtil::GetLabel(EBlockAnimationType::LEAF_CLOSE)))
        _aniController->Animate(EBlockAnimationType::LEAF_CLOSE, std::move(onSunk));
    else
        Sink(SECONDS, std::move(onSunk));
}

void Block::SlideTo(int inDstIndex, float inInitialSpeed)
{
    // Only for types that can slide, as InitData makes no slider for the others.
    _slider->Slide(Index, inDstIndex, inInitialSpeed);
}

void Block::StopSliding(Callback<int> onStopped)
{
    if (_slider)
        _slider->Stop(std::move(onStopped));
    else
        onStopped(Index);
}

// ---- Flights

void Block::FlyToMissionUI()
{
    if (_aniController)
        _aniController->Animate(EBlockAnimationType::JUMP);
    MoveToEffectLayer();
    // The jump plays out first. Trail and depth are set before the mission display takes over the
    // flight.
    StageRun::Later(JUMP_ANIMATION_TIME, {this, [this] {
                                              AddTrailEffect();
                                              AdjustBlockZPosition();
                                              LayerManager::It().InGameMissionUI()->FlyBlock(*this);
                                          }});
}

float Block::AdjustBlockZPosition()
{
    const Vec3 place = transform().LocalPosition();
    // Each block already in flight moves this one a step along z, so that they don't lie in the
    // same plane: from z 0 with three flying it gets -3.
    const float depth = place.z - LayerManager::It().InGameMissionUI()->FlyingBlockCount;
    transform().SetLocalPosition({place.XY(), depth});
    return depth;
}

void Block::OnArrivedAtUI()
{
    StopTrailEffect();
    LayerManager::It().InGameMissionUI()->UpdateMissionUI(*this);
}

void Block::FlyTo(Vec3 inPosition, float inSeconds, Ref<BlockAnimatorV2> inTrail, Callback<> onArrived)
{
    if (_aniController)
        _aniController->Animate(EBlockAnimationType::JUMP);
    MoveToEffectLayer();
    if (inTrail) {
        // A given trail rides along as a child at the block's origin. It isn't kept in
        // _trailEffect, so StopTrailEffect won't return it to the pool.
        inTrail->sceneObject().SetParent(sceneObject(), EKeep::LOCAL);
        inTrail->transform().SetLocalPosition({});
    } else {
        AddTrailEffect();
    }
    // Lower rows leap higher.
    const float height = 40 + 5 * std::trunc(Index / BoardSize::COL_COUNT - BoardSize::COL_COUNT * 0.5f);
    // The caller hears first, while the block still has its data, and only then does it go to the
    // pool.
    const Callback<> onEnd = {this, [=, this] {
                                  onArrived();
                                  InGameObjectPoolManager::It().PushBlock(this);
                              }};
    StageRun::Later(JUMP_ANIMATION_TIME, {this, [=, this] {
                                              Tween::LocalMove(transform(), inPosition, inSeconds)
                                                  .Jump(height)
                                                  .SetEase(EEase::LINEAR)
                                                  .OnComplete(onEnd);
                                          }});
}

void Block::AddTrailEffect()
{
    // There is room for one trail, so an earlier one has to be given back by StopTrailEffect
    // first.
    _trailEffect = InGameObjectPoolManager::It().BlockTrails.Get(sceneObject());
    _trailEffect->Animate("FX1_blocktrail1");
}

void Block::StopTrailEffect()
{
    // The member is emptied in the same step, so a second call can't return the same trail twice.
    InGameObjectPoolManager::It().BlockTrails.Push(std::exchange(_trailEffect, nullptr));
}
