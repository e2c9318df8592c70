#pragma once
#include "engine/interface/Button.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class Animator;
class Label;

/// An item that may be taken along into a stage. A tap takes it, or leaves it here after all; who has none is
/// led to the shop.
class InGamePassiveItemDetail : public MRVBehaviour, public ButtonListener {
public:
    /// onBuy: to the shop, with the item.
    void Init(Callback<int> onBuy);

    void OnButtonEvent(Ref<Button>) override;
    void Fields(FieldList& f) override;

private:
    bool CheckItemLocked() const;
    void Refresh();
    void Equip();

    int _itemId = 0;
    Ref<Animator> _anim, _balloon;
    Ref<SceneObject> _lock, _selected, _buy, _countBase;
    Ref<Label> _count, _unlockStage;
    Callback<int> _onBuy;
};
