#pragma once
#include "ui/MrvPopup.h"

class Label;

/// Tells the player what he has just been given: up to four pictures and a sentence. It gives nothing itself.
///
///     PopupManager::Instance().Show<PopupCommonReward>({}, onClosed, {{"item_ids", "1:0:50,5:0:3"}});
///
/// "titleText" takes the place of its title, and "text" stands where no sentence does; both as they are
/// given.
class PopupCommonReward : public MrvPopup, public I_WorldMapUI {
public:
    bool TopUIEnable() const override { return true; }
    bool BottomUIEnable() const override { return false; }

    void SetReward();
    void OnButtonEvent(Ref<Button> inButton) override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void PostClose() override;

private:
    Ref<SceneObject> OBJ_rewardPos, OBJ_title;
    Ref<Button> BTN_confirm;
    Ref<Label> TXT_content, TXT_title, TXT_confirm;
};
