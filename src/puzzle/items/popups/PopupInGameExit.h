#pragma once
#include "ui/MrvPopup.h"

class Label;

/// Asks who wants to leave a stage whether he means it. It answers with an `EParam` under RESULT_PARAM_KEY.
class PopupInGameExit : public MrvPopup {
public:
    enum class EParam { CONTINUE = 0, RESTART = 1, EXIT = 2 };
    static constexpr const char* RESULT_PARAM_KEY = "RESULT_PARAM_KEY";

    void OnButtonEvent(Ref<Button> inButton) override;
    /// Home without another question; no button of the template leads here.
    void OnExitBtnClicked();
    void OnAndroidBackbutton() override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    Ref<Button> BTN_quit;
    Ref<Label> TXT_title, TXT_loseHaert, TXT_quit, TXT_continue;
    Ref<SceneObject> RT_MissionBlocks;
};
