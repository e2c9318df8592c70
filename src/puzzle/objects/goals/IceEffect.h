#pragma once
#include "puzzle/presentation/animation/AnimationObject.h"

class SpriteRenderer;

/// Ice cracks, breaks or glints.
class IceEffect : public AnimationObject {
public:
    static constexpr int PRELOAD_COUNT = 10;

    void Display(int inIndex, int inOldType, int inNewType, Callback<> inCallback, Callback<> onTriggered);
    void DisplayIdle(int inIndex, Callback<> inCallback);
    /// Where nobody sees it, so that its pictures are ready.
    void DisplayForCaching(Callback<> inCallback);

    void Fields(FieldList& f) override;

private:
    Ref<SpriteRenderer> _mainImage, _nextLevelImage;
};

/// Shows the hits on the ice, and lets a glint run over it now and then.
class IceEffector : public Tracked {
public:
    /// In seconds: from row to row and column to column, and from glint to glint.
    static constexpr float IDLE_EFFECT_DELAY = 0.2f, TIME_FOR_IDLE = 10;

    void Init(SceneObject& inContainer) { _container = inContainer; }
    Ref<IceEffect> Display(int inIndex, int inOldType, int inNewType, Callback<> inCallback,
                           Callback<> onTriggered);

    /// For as long as there is ice.
    Routine Co_DisplayIdle();
    void DisplayIdleFlowEffect();
    void FadeBlockAfterDelay(int inIndex, float inDelay);

private:
    Callback<> PushAtEnd(Ref<IceEffect> inEffect, Callback<> inCallback = {});

    Ref<SceneObject> _container;
};
