#pragma once
#include "ui/MrvPopup.h"

class StageEntryPanel;

/// Asks whether to try the stage again, and what to take along. The answer, a truth value, stands under
/// PARAM_KEY_CLICK_BUTTON.
class PopupInGameRestart : public MrvPopup {
public:
    static constexpr const char* PARAM_KEY_CLICK_BUTTON = "Clicked_Button";
    /// There when the player left for the shop: the popup comes again, and answers then.
    static constexpr const char *CLOSED_BY = "CLOSED_BY",
                                *CLOSED_BY_PASSIVE_ITEM_SHOP = "CLOSED_BY_PASSIVE_ITEM_SHOP";

    void OnButtonEvent(Ref<Button> inButton) override;
    void OnAndroidBackbutton() override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;

private:
    void OpenItemShop(int inItemId);

    Ref<StageEntryPanel> _panel;
};
