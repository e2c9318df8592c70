#pragma once
#include "engine/interface/Button.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class Animator;
class InGameItemLockedSkeletonObject;
class Label;

/// An item that may be taken along into a stage. A tap takes it, or leaves it here after all; who has none is
/// led to the shop.
class InGamePassiveItemDetail : public MRVBehaviour, public ButtonListener {
public:
    /// onBuy: to the shop, with the item.
    void Init(Callback<int> onBuy);
    int ItemId() const { return _itemId; }
    void SetTouchable(bool isTouchable) { _touchable = isTouchable; }

    /// Its lock opens; then it can be taken.
    void UnlockItem(Callback<> onUnlocked);
    /// Its lesson is told when it is taken.
    bool IsTutorialMode = false;

    void OnButtonEvent(Ref<Button>) override;
    void Fields(FieldList& f) override;

private:
    bool CheckItemLocked() const;
    void Refresh();
    void Equip();

    int _itemId = 0;
    bool _isLocked = false, _touchable = true;
    Ref<Animator> _anim, _balloon;
    Ref<SceneObject> _selected, _buy, _countBase;
    Ref<InGameItemLockedSkeletonObject> _lock;
    Ref<Label> _count, _unlockStage;
    Callback<int> _onBuy;
};
