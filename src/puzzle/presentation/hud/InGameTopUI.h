#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Animator;
class MRVBitmapFont;

/// What the player owns of one thing, as it was before his reward, until it counts up to what it is now.
class InGameTopCountUI : public MRVBehaviour {
public:
    void SetCount(int inCount);
    void UpdateCount();
    /// Of its icon: rewards fly there.
    Vec3 IconPosition() const { return _icon->transform().Position(); }

    void Fields(FieldList& f) override;

private:
    int OwnedCount() const;
    void ShowCount(int inCount);
    Routine Co_UpdateText(int inCurrentCount, int inDstCount);

    /// Else it counts coins.
    bool _countsStars = false;
    Ref<MRVBitmapFont> _txtCount;
    /// Around the number, and as wide as that needs.
    Ref<SceneObject> _parent;
    Ref<SceneObject> _icon;
    int _count = 0;
};

/// The coins and stars that are shown at the end of a won stage.
class InGameTopUI : public MRVBehaviour {
public:
    void Show();
    /// The counters count up to what the player owns.
    void UpdateUI();

    Ref<InGameTopCountUI> Cash() const { return _cashUI; }
    Ref<InGameTopCountUI> Star() const { return _starUI; }

    void Fields(FieldList& f) override { f("Cash", _cashUI)("Star", _starUI); }

private:
    Ref<InGameTopCountUI> _cashUI, _starUI;
};
