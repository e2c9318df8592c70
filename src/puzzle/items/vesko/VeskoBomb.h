#pragma once
#include "engine/interface/Pointers.h"
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/items/vesko/PopupVesko.h"

class Figure;

/// A bomb of Vesko's game, which follows the finger that holds it.
class BaseVeskoBomb : public MRVBehaviour, public PressListener {
public:
    /// Calls back whenever it is let go.
    void Init(Callback<BaseVeskoBomb&> inCallback);
    void SetSortingLayerAndOrder(std::string_view inLayerName, int inOrder);
    /// It springs back to its slot.
    void ReturnToInitPosition();

    virtual void OnCick();
    virtual void OnPointerUp();
    virtual void PlayIdleAnimation() = 0;
    virtual void PlayExplosionAnimation() = 0;

    void OnPointerDown(const Pointer&) override { OnCick(); }
    void OnPointerUp(const Pointer&) override { OnPointerUp(); }
    /// Derived classes list these, then their own.
    void Fields(FieldList& f) override;

protected:
    void OnUpdate() override;

    std::string _idleAnimationName, _explosionAnimationName;

private:
    Callback<BaseVeskoBomb&> _callback;
    bool _touched = false;
};

/// One that a machine moves.
class VeskoAnimationBomb : public BaseVeskoBomb {
public:
    void PlayIdleAnimation() override;
    void PlayExplosionAnimation() override;
    void Fields(FieldList& f) override;

private:
    Ref<Animator> _animation;
};

/// One that is a figure.
class VeskoSkeletonBomb : public BaseVeskoBomb {
public:
    void PlayIdleAnimation() override;
    void PlayExplosionAnimation() override;
    void Fields(FieldList& f) override;

private:
    Ref<Figure> _animation;
};

/// A kind of bomb, and what is copied for it.
struct VeskoBombInfo {
    int ItemId = 0;
    Ref<SceneObject> Item;

    void Fields(FieldList& f) { f("item_id", ItemId)("bomb", Item); }
};

/// The slots with the bombs of a level.
class VeskoPuzzleItemShowcase : public MRVBehaviour {
public:
    /// A kind that it doesn't know leaves its slot empty; what has no slot is left out.
    void Init(const PopupVesko::VeskoLevelData& inLevelData, std::string_view inSortingLayerName,
              int inSortingOrder);

    void Fields(FieldList& f) override;

private:
    std::vector<VeskoBombInfo> _bombInfos;
    /// Its children are the slots.
    Ref<SceneObject> _itemSlots;
};
