/*
 * Fills the slots of a level with bombs that can be dragged. The showcase copies the object of
 * each kind into a slot and gives the copy a callback. A press makes the bomb follow the pointer
 * on every update; letting go ends that and calls back, and the showcase answers by sending the
 * bomb home. The derived classes differ only in what plays their animations.
 */
#include "puzzle/items/vesko/VeskoBomb.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Tween.h"

COMPONENT(VeskoAnimationBomb);
COMPONENT(VeskoSkeletonBomb);
COMPONENT(VeskoPuzzleItemShowcase);

void BaseVeskoBomb::Fields(FieldList& f)
{
    f("idle", _idleAnimationName)("explosion", _explosionAnimationName);
}

void BaseVeskoBomb::Init(Callback<BaseVeskoBomb&> inCallback)
{
    _callback = std::move(inCallback);
    PlayIdleAnimation();
}

void BaseVeskoBomb::SetSortingLayerAndOrder(std::string_view inLayerName, int inOrder)
{
    // All renderers below get the same layer and order, so differences that the prefab had among
    // them are lost.
    for (const auto& renderer : sceneObject().GetComponentsBelow<Renderer>()) {
        renderer->SetSortingLayer(inLayerName);
        renderer->SetSortingOrder(inOrder);
    }
}

void BaseVeskoBomb::OnCick()
{
    // A bomb caught on its way back would otherwise be pulled to its slot and to the pointer at
    // once.
    Tween::KillAll(transform());
    _touched = true;
}

void BaseVeskoBomb::OnUpdate()
{
    if (_touched)
        transform().SetPosition(Camera::Main()->ScreenToWorld(Input::PointerPosition()).XY());
}

void BaseVeskoBomb::OnPointerUp()
{
    // Cleared before the callback: the callback starts the way back, and `OnUpdate` would go on
    // moving the bomb to the pointer.
    _touched = false;
    _callback(*this);
}

void BaseVeskoBomb::ReturnToInitPosition()
{
    Tween::KillAll(transform());
    // The target is the zero position that the showcase gave it in its slot. `OUT_BACK` runs a
    // little past it and settles.
    Tween::AnchoredMove(sceneObject().rectTransform(), {}, 0.2f).SetEase(EEase::OUT_BACK);
}

// ---- The two kinds

void VeskoAnimationBomb::Fields(FieldList& f)
{
    BaseVeskoBomb::Fields(f);
    f("picture", _animation);
}

void VeskoAnimationBomb::PlayIdleAnimation()
{
    _animation->Play(_idleAnimationName);
}

void VeskoAnimationBomb::PlayExplosionAnimation()
{
    _animation->Play(_explosionAnimationName);
}

void VeskoSkeletonBomb::Fields(FieldList& f)
{
    BaseVeskoBomb::Fields(f);
    f("picture", _animation);
}

void VeskoSkeletonBomb::PlayIdleAnimation()
{
    _animation->SetAnimation(_idleAnimationName, true);
}

void VeskoSkeletonBomb::PlayExplosionAnimation()
{
    _animation->SetAnimation(_explosionAnimationName, false);
}

// ---- The showcase

void VeskoPuzzleItemShowcase::Fields(FieldList& f)
{
    f("kinds", _bombInfos)("slots", _itemSlots);
}

void VeskoPuzzleItemShowcase::Init(const PopupVesko::VeskoLevelData& inLevelData,
                                   std::string_view inSortingLayerName, int inSortingOrder)
{
    // One index serves bombs and slots alike, so a bomb that is skipped leaves a gap and the later
    // ones don't move up.
    for (size_t i = 0; i < std::min(inLevelData.bombList.size(), _itemSlots->ChildCount()); ++i) {
        const auto info =
            std::ranges::find(_bombInfos, inLevelData.bombList[i].itemId, &VeskoBombInfo::ItemId);
        if (info == _bombInfos.end())
            continue;
        SceneObject& copy = info->Item->Copy(_itemSlots->Child(i));
        // The copy brings along the position of its original, so it is put on the slot's origin,
        // where `ReturnToInitPosition` also ends.
        copy.rectTransform().SetAnchoredPosition({});
        // Each object in `_bombInfos` must carry one of the bomb components, since the result is
        // used without a check.
        BaseVeskoBomb& bomb = *copy.GetComponent<BaseVeskoBomb>();
        bomb.Init({this, [](BaseVeskoBomb& inBomb) { inBomb.ReturnToInitPosition(); }});
        bomb.SetSortingLayerAndOrder(inSortingLayerName, inSortingOrder);
    }
}
