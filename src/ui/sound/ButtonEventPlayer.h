#pragma once
#include "engine/interface/Pointers.h"
#include "foundation/lifetimes/MRVBehaviour.h"

/// What is heard and seen of a press on the button or toggle beside it: the click, the state "Pressed" of its
/// animator if it has one, and the event `FOLD_PORTRAIT`.
class ButtonEventPlayer : public MRVBehaviour, public PressListener {
public:
    void OnPointerDown(const Pointer&) override;
    void OnPointerUp(const Pointer&) override {}

    void Fields(FieldList& f) override;

protected:
    /// A clip that was cut off must not leave it small.
    void OnHide() override { transform().SetLocalScale(1); }

private:
    struct SoundData {
        std::string groupName = "sfx_ui", clipName = "button";
    } _buttonSoundData;
};
