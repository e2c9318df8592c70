#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Figure;
class InGameClearFlyer;
class Label;

/// A friend who comes when a stage is won, and stays to cheer.
class InGameClearCharacter : public MRVBehaviour {
public:
    virtual void Appear();

    /// Derived classes list these, then their own.
    void Fields(FieldList& f) override;

protected:
    Ref<Figure> _figure;

private:
    /// The motion in which he stays.
    std::string _mood;
};

/// The one whose sign counts the coins. In the end the sign turns, and its coin flies to the counter.
class InGameClearTundo : public InGameClearCharacter {
public:
    void Appear() override;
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
class InGameClearBrumble : public InGameClearCharacter {
public:
    void Appear() override;
    void Fields(FieldList& f) override;

private:
    Ref<SceneObject> _billParticle;
};
