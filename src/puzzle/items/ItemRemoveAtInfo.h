#pragma once
#include "engine/interface/Button.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class AnimationObject;
class Hashtable;
class Label;

/// The axe button beside the board. It arms the axe; who has none is led to the shop. A lid lies on it while
/// there is no axe to take, or the stage bars it.
class ItemRemoveAtInfo : public MRVBehaviour, public ButtonListener {
public:
    void Init();
    /// Shows what the player has. An axe that he just bought is armed at once.
    void SetContents(bool inPurchasedLast);
    /// One was used. The server's answer may still be on its way.
    void DecreaseCount();
    /// The axe has struck, or was put away.
    void Unselect();
    /// The lid flies off.
    void RemoveCover(Callback<> onRemoved);
    /// The more digits, the smaller.
    void SetCountText(int inCount);
    Ref<::Button> Button() const { return _button; }
    void SetTouchable(bool inIsTouchable) { _isTouchable = inIsTouchable; }
    bool IsTouchable() const { return _isTouchable; }

    void OnButtonEvent(Ref<::Button> inButton) override;
    void Fields(FieldList& f) override;

private:
    void SetCount(int inCount);
    Routine Co_IdleCover();
    void Select();
    void OpenShopPopup();
    void OnAxesReported(bool inIsReported);
    void OnPopupShopClosed(const Hashtable& inResult);

    Ref<::Button> _button;
    Ref<Label> _txtCount;
    Ref<SceneObject> _imgPlus, _imgCountBg, _imgCountSelectedBg, _imgLock;
    Ref<AnimationObject> _cover;
    RoutineHandle _coverIdle;
    /// -1 when the stage bars it.
    int _itemCount = -1;
    bool _isTouchable = true;
};
