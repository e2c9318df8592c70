#pragma once
#include "ui/MrvPopup.h"

class Image;
class Label;

/// Congratulates the winner of a real prize, the text "gift_code", and with his consent asks where it shall
/// go. When he has said so it leaves "user_info", the form's answer as a text.
class PopupWinEvent : public MrvPopup {
public:
    void OnButtonEvent(Ref<Button> inButton) override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    void SetAgree(bool inIsAgree);
    void OnAddressClosed(const Hashtable& inForm);

    Ref<SceneObject> OBJ_confirm_disable, IMG_check;
    Ref<Image> IMG_reward;
    Ref<Button> BTN_close, BTN_check_agree, BTN_confirm;
    Ref<Label> TXT_rewardName;
    bool isAgree = false;
};
