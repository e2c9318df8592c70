#pragma once
#include "ui/MrvPopup.h"

/// Redeems a code at the server. It stays open for the next one.
class PopupRegisterCoupon : public MrvPopup {
public:
    void OnButtonEvent(Ref<Button> inButton) override;
    void OnInputFieldEnd(Ref<InputField> inField) override { inputText = inField->GetText(); }
    void Fields(FieldList& f) override;

private:
    void Redeem();
    void OnAnswered(bool inIsSuccess);

    Ref<Button> BTN_confirm;
    Ref<InputField> IF_couponNum;
    std::string inputText;
};
