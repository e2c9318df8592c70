#include "puzzle/board/Block.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/presentation/animation/BlockAniControllerFactory.h"
#include "puzzle/presentation/animation/BlockAnimatorV2.h"
#include "puzzle/presentation/animation/BlockPainter.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/hud/InGameMissionUI.h"
#include "puzzle/rules/BlockSlider.h"
#include "puzzle/rules/ComboMatchManager.h"
#include "puzzle/rules/CrossBlockManager.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"

COMPONENT(Block);

Block::Block() = default;
Block::~Block() = default;

bool Block::IsSliding() const
{
    return _slider && _slider->IsSliding();
}

Ref<SpriteRenderer> Block::Renderer() const
{
    const auto animator = _aniController ? _aniController->BlockAnimator() : nullptr;
    return animator ? animator->Renderer() : GetComponent<SpriteRenderer>();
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
    if (EBlockTypeUtil::IsSlidableBlock(inType) && !_slider)
        _slider = std::make_unique<BlockSlider>(*this);
    _aniController = BlockAniControllerFactory::Create(sceneObject(), inType);
}

void Block::Clear()
{
    if (ComboDirty)
        ComboMatchManager::It().RemoveBlockOnComboList(*this);
    Index = -1;
    IsRemoving = IsGettingAttack = IsCreatingSpecial = ComboDirty = false;
    Tween::KillAll(transform());
    transform().SetLocalScale(1);
    transform().SetLocalAngle(0);
    StopTrailEffect();
    if (_aniController)
        _aniController->Clear();
    if (_slider)
        _slider->Clear();
}

// ---- Hits

void Block::GetAttacked()
{
    Type = EBlockTypeUtil::GetNextTypeByAttack(Type);
    Draw();
}

void Block::Remove(int inAnimationType, Callback<int> onCellFree)
{
    InGameDataManager::It().AddRemovedBlockType(Type, 1);
    if (Type == EBlockType::SPECIAL_CROSS)
        return CrossBlockManager::It().Add(*this, onCellFree);

    const int index = Index;
    if (inAnimationType == EBlockAnimationType::REMOVE_AFTER_MOVE || !_aniController) {
        onCellFree(index);
        return InGameObjectPoolManager::It().PushBlock(this);
    }
    MoveToEffectLayer();
    const bool isUsual = inAnimationType == EBlockAnimationType::IDLE;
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
    if (const auto animator = _aniController ? _aniController->BlockAnimator() : nullptr)
        animator->SetType(Type);
    else
        BlockPainter::Draw(GetComponent<SpriteRenderer>(), Type);
}

void Block::DrawSpriteByName(std::string_view inName)
{
    if (const auto animator = _aniController ? _aniController->BlockAnimator() : nullptr)
        animator->DrawSpriteByName(inName);
    else
        BlockPainter::DrawSpriteByName(GetComponent<SpriteRenderer>(), inName);
}

void Block::AnimateBlock(int inAnimationType, Callback<> onComplete, Callback<> onTriggered)
{
    if (IsCreatingSpecial ||
        (inAnimationType == EBlockAnimationType::SLIDE && !EBlockTypeUtil::HasSlideAnimation(Type)))
        return;
    if (_aniController)
        return _aniController->Animate(inAnimationType, onComplete, onTriggered);
    constexpr float SHORTEST = 0.02f;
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
    _aniController->Animate(inDirection4 == EDirection4::NOT_DEFINED
                                ? int(EBlockAnimationType::HINT_CENTER)
                                : EBlockAnimationType::HINT_TOP + inDirection4);
}

void Block::UnsetHintBlock()
{
    if (!IsRemoving)
        _aniController->Animate(EBlockAnimationType::IDLE);
}

void Block::ShowNotSwappable(int inSrcIndex, int inDstIndex)
{
    constexpr const char* LEANING[] = {"refused1_top1", "refused1_right1", "refused1_bottom1",
                                       "refused1_left1"};
    const int side = EDirection4Util::GetDirectionAToB(inSrcIndex, inDstIndex);
    if (side == EDirection4::NOT_DEFINED || IsRemoving || IsGettingAttack || IsSliding())
        return;
    StageSound::Play("Block_Refuse");
    _aniController->BlockAnimator()->Animate(LEANING[side],
                                             {this, [this] { AnimateBlock(EBlockAnimationType::IDLE); }});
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
    Tween::Scale(transform(), 0, inSeconds).SetEase(EEase::IN_BACK).OnComplete(std::move(onSinked));
}

void Block::Rise(float inSeconds, Callback<> onRised)
{
    Tween::Scale(transform(), 1, inSeconds).SetEase(EEase::LINEAR).OnComplete(std::move(onRised));
}

void Block::SlideTo(int inDstIndex, float inInitialSpeed)
{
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
    _aniController->Animate(EBlockAnimationType::JUMP);
    MoveToEffectLayer();
    StageRun::Later(JUMP_ANIMATION_TIME,
                    {this, [this] {
                         AddTrailEffect();
                         InGameMissionUI& panel = *LayerManager::It().InGameMissionUI();
                         // In front of those that are on their way.
                         const Vec3 place = transform().LocalPosition();
                         transform().SetLocalPosition({place.x, place.y, place.z - panel.FlyingBlockCount});
                         panel.FlyBlock(*this);
                     }});
}

void Block::OnArrivedAtUI()
{
    StopTrailEffect();
    LayerManager::It().InGameMissionUI()->UpdateMissionUI(*this);
}

void Block::FlyTo(Vec3 inPosition, float inSeconds, Ref<BlockAnimatorV2> inTrail, Callback<> onArrived)
{
    _aniController->Animate(EBlockAnimationType::JUMP);
    MoveToEffectLayer();
    if (inTrail) {
        inTrail->sceneObject().SetParent(sceneObject(), EKeep::LOCAL);
        inTrail->transform().SetLocalPosition({});
    } else {
        AddTrailEffect();
    }
    // Lower rows leap higher.
    const float height = 40 + 5 * std::trunc(Index / BoardSize::COL_COUNT - BoardSize::COL_COUNT * 0.5f);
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
    _trailEffect = InGameObjectPoolManager::It().BlockTrails.Get(sceneObject());
    _trailEffect->Animate("FX1_blocktrail1");
}

void Block::StopTrailEffect()
{
    InGameObjectPoolManager::It().BlockTrails.Push(std::exchange(_trailEffect, nullptr));
}
