#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class MRVBitmapFont;
struct CountFrame;

/// What the player owns of one thing, as it was before his reward, until it counts up to what it is now.
class InGameTopCountUI : public MRVBehaviour {
public:
    /// Below 0: what he owns.
    void SetCount(int inCount);
    void UpdateCount();
    /// Of its icon: rewards fly there.
    Vec3 IconPosition() const { return _icon->transform().Position(); }
    void Fields(FieldList& f) override;

private:
    virtual int OwnedCount() const = 0;
    virtual const CountFrame& Frame() const = 0;
    void ShowCount(int inCount);
    Routine Co_UpdateText(int inCurrentCount, int inDstCount);

    Ref<MRVBitmapFont> _txtCount;
    /// Around the number, and as wide as that needs.
    Ref<SceneObject> _parent;
    Ref<SceneObject> _icon;
    int _count = 0;
};

class InGameTopCashUI : public InGameTopCountUI {
    int OwnedCount() const override;
    const CountFrame& Frame() const override;
};

class InGameTopStarUI : public InGameTopCountUI {
    int OwnedCount() const override;
    const CountFrame& Frame() const override;
};

/// The coins and stars that are shown at the end of a won stage.
class InGameTopUI : public MRVBehaviour {
public:
    void Show();
    void Hide() { sceneObject().SetActive(false); }
    void SetCashCount(int inCount) { _cashUI->SetCount(inCount); }
    void SetStarCount(int inCount) { _starUI->SetCount(inCount); }
    /// The counters count up to what the player owns.
    void UpdateUI();
    Vec3 GetCashIconPos() const { return _cashUI->IconPosition(); }
    Vec3 GetStarIconPos() const { return _starUI->IconPosition(); }
    void Fields(FieldList& f) override { f("Cash", _cashUI)("Star", _starUI); }

private:
    Ref<InGameTopCashUI> _cashUI;
    Ref<InGameTopStarUI> _starUI;
};
