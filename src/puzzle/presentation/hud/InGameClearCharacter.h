#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Figure;
class InGameClearFlyer;
class Label;

/// A friend who comes when a stage is won, and stays to cheer. His figure plays "in", and then "idle1".
class InGameClearFriend : public MRVBehaviour {
public:
    /// Derived classes list these, then their own.
    void Fields(FieldList& f) override;

protected:
    /// So far from his corner of the screen.
    void Enter(float inX);
    Ref<Figure> _figure;
};

class InGameClearMiren : public InGameClearFriend {
public:
    void DisplayClearScene() { Enter(65); }
};

class InGameClearPokko : public InGameClearFriend {
public:
    void DisplayAppearingAnimation() { Enter(0); }
};

/// The one whose sign counts the coins. In the end the sign turns, and its coin flies to the counter.
class InGameClearTundo : public InGameClearFriend {
public:
    void DisplayClearScene();
    void AddCoin(int inCount);
    int GetCoinCount() const { return _coinCount; }
    void DisplayChangeSign();
    void DisplayFlyBill(Vec3 inTarget);

    void Fields(FieldList& f) override;

protected:
    void OnLateUpdate() override;

private:
    int _coinCount = 0;
    /// What the sign says; it follows the sign.
    Ref<SceneObject> _sign;
    Ref<Label> _txtCount;
    Ref<InGameClearFlyer> _billImage;
};

/// The one who comes with a rain of coins.
class InGameClearBrumble : public InGameClearFriend {
public:
    void DisplayAppearingAnimation();
    void Fields(FieldList& f) override;

private:
    Ref<SceneObject> _billParticle;
};

/// All four in one object, for a celebration without sign and coins. Their figures play "in1", and then
/// "idle1".
class InGameClearCharacter : public MRVBehaviour {
public:
    void DisplayClearScene();
    void DisplayCompleteScene();
    void Fields(FieldList& f) override;

private:
    Ref<Figure> _mirenSkeleton, _tundoSkeleton, _pokkoSkeleton, _brumbleSkeleton;
};
