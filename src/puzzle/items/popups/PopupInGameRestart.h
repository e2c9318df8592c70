#pragma once
#include "ui/MrvPopup.h"

class Label;

/// Asks whether to try the stage again, and shows its goals. The answer, a truth value, stands under
/// PARAM_KEY_CLICK_BUTTON. Items can't be chosen yet.
class PopupInGameRestart : public MrvPopup {
public:
    static constexpr const char* PARAM_KEY_CLICK_BUTTON = "Clicked_Button";
    /// There when the player left it for the shop, which opens it again.
    static constexpr const char* CLOSED_BY = "CLOSED_BY";

    void OnButtonEvent(Ref<Button> inButton) override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    Ref<Button> _btnStart;
    Ref<Label> _txtTitle, _txtStart;
    Ref<SceneObject> _missionBlockContainer;
};
