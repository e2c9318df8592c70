#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class AnimationObject;
class InGameClearFlyer;
class Label;

/// What is said of a won stage, and its star. A touch sends the star on its way.
class InGameClearStar : public MRVBehaviour {
public:
    void DisplayLevelClearScene();
    void DisplayAppearingAnimation(Callback<> onTouched);
    void DisplayDisappearAnimation() { Play("UI_InGameClear_remove_1"); }
    void DisplayFlyStar(Vec3 inTarget, Callback<> onArrived);

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override { m("OnTouched", &InGameClearStar::OnTouched); }

private:
    void Play(std::string_view inState);
    void OnTouched() { _onTouched(); }

    Ref<AnimationObject> _starObject;
    Ref<Label> _text;
    Ref<InGameClearFlyer> _starImage;
    Callback<> _onTouched;
};
