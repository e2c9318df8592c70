#pragma once
#include "ui/MrvPopup.h"

class Label;

/// A stage is lost, unless the player goes on with more moves. The answer stands under
/// PARAM_KEY_CLICK_BUTTON. Moves can't be bought yet: only who tries out a stage gets them.
class PopupInGameFail : public MrvPopup {
public:
    /// What it opens with: the number of the stage, whether more moves would help, and whether it reminds of
    /// a live event.
    enum class EParam { I_STAGE_ID = 0, B_KEY_KEEP_PLAYABLE = 1, B_INDUCE_TO_CONTINUE = 2 };
    static constexpr const char *PARAM_KEY_CLICK_BUTTON = "Clicked_Button", *PARAM_KEY_CLICK_YES = "Yes",
                                *PARAM_KEY_CLICK_NO = "No",
                                *PARAM_KEY_CLICK_NO_ON_REDUCE_TO_CONTINUE = "No_Recheck";
    /// With "_" and the campaign: the player doesn't want to be reminded of it.
    static constexpr const char* LOCAL_DATA_KEY_CHECKED = "PopupStageFail_checked_on_induce_to_continue";

    void OnButtonEvent(Ref<Button> inButton) override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    Ref<Button> BTN_buy;
    Ref<Label> TXT_title, TXT_content, TXT_continue, TXT_confirm;
};
