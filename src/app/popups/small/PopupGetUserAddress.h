#pragma once
#include "ui/MrvPopup.h"

/// Asks where a prize shall be sent, and has the player read it once more. It is opened with "gift_code", a
/// text; when he has confirmed, it leaves "user_info", a `Json` for the server.
class PopupGetUserAddress : public MrvPopup {
public:
    void OnButtonEvent(Ref<Button> inButton) override;
    void OnInputFieldEnd(Ref<InputField> inField) override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    void ShowPage(bool inIsCheck);

    Ref<Button> BTN_confirm, BTN_confirm_final, BTN_retry;
    Ref<Label> TXT_subTitle;
    Ref<InputField> IF_name, IF_phone, IF_address;
    std::string _name, _phone, _address;
};
