#pragma once
#include "ui/MrvPopup.h"

class Figure;

/// Asks whether to leave the game; `AppManager::ShowExitAppPopup` opens it. It leaves the answer in its
/// parameters.
class PopupExitApp : public MrvPopup {
public:
    static constexpr const char *PARAM_KEY_CLICK_BUTTON = "Clicked_Button", *PARAM_KEY_CLICK_YES = "Yes",
                                *PARAM_KEY_CLICK_NO = "No";

    void OnButtonEvent(Ref<Button> inButton) override;
    void OnAndroidBackbutton() override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    Ref<Button> BTN_yes;
    Ref<Figure> m_spine;
};
