#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class CanvasGroup;
class Label;
class MRVBitmapFont;

/// The number that rises from each block of a chain.
class ComboText : public MRVBehaviour {
public:
    using InCallback = Callback<Vec3>;

    static constexpr float TIME_FOR_FADE_IN = 0.3f, TIME_FOR_FADE_OUT = 0.5f, DEFAULT_MOVE_POS_DIFF = 60;

    /// Calls back with the place that it has risen to, and goes back to its factory by itself.
    void DisplayCombo(Vec3 inPos, int inValue, InCallback onRisen);
    void SetCombo(int inValue);
    void SetScale(int inValue);

    void Fields(FieldList& f) override;

protected:
    void OnHide() override;

private:
    void FadeOut();

    Ref<MRVBitmapFont> _txtCount;
    Ref<Label> _txtCombo;
    /// The word and the digits.
    Ref<CanvasGroup> _sign;
    Ref<SceneObject> _particleObject;
    int _value = 0;
};
