#pragma once
#include "ui/MrvPopup.h"

class Figure;
class Label;
class Toggle;

/// A stage is lost, unless the player buys five more moves. The answer stands under PARAM_KEY_CLICK_BUTTON.
///
/// While a live event collects butterflies, who gives up may be asked a second time: he would lose those of
/// this stage.
class PopupInGameFail : public MrvPopup {
public:
    /// What it opens with: the number of the stage, whether more moves would help, and whether it is that
    /// second time.
    enum class EParam { I_STAGE_ID = 0, B_KEY_KEEP_PLAYABLE = 1, B_INDUCE_TO_CONTINUE = 2 };
    static constexpr const char *PARAM_KEY_CLICK_BUTTON = "Clicked_Button", *PARAM_KEY_CLICK_YES = "Yes",
                                *PARAM_KEY_CLICK_NO = "No",
                                *PARAM_KEY_CLICK_NO_ON_REDUCE_TO_CONTINUE = "No_Recheck";
    /// With "_" and the campaign: the player doesn't want to be asked a second time.
    static constexpr const char* LOCAL_DATA_KEY_CHECKED = "PopupStageFail_checked_on_induce_to_continue";

    void OnButtonEvent(Ref<Button> inButton) override;
    void Exit() override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;

private:
    void OnBuyContinue();
    void Buy(bool areAxesReported);
    void OnBought(bool inIsSuccess);
    void PlayOn();
    /// Keeps the player's wish not to be asked again.
    void SetLocalData() const;
    bool IsReminder() const { return GetParam<bool>(EParam::B_INDUCE_TO_CONTINUE); }

    Ref<Button> BTN_buy, BTN_confirm;
    Ref<Label> TXT_title, TXT_content, TXT_price, TXT_continue, TXT_confirm, TXT_add_moves, TXT_waffleCount,
        TXT_collectedCount, TXT_toggleText, TXT_event;
    /// What the money buys; it comes when the popup stands.
    Ref<SceneObject> OBJ_addMoves;
    Ref<Figure> m_anim_character;
    /// How many butterflies would be lost: beside the goals, and in their place the second time.
    Ref<SceneObject> OBJ_event_balloon, OBJ_EventCollect;
    Ref<SceneObject> RT_MissionBlocks;
    Ref<Toggle> _toggleReOpen;
};
