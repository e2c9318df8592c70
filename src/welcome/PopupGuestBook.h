#pragma once
#include "ui/MrvPopup.h"

/// Introduces the friends, and asks the player's name. Whoever is to be greeted is left in "friend", the name
/// in "guest".
class PopupGuestBook : public MrvPopup {
public:
    void OnButtonEvent(Ref<Button> inButton) override;
    void OnInputFieldEnd(Ref<InputField> inField) override;
    void OnToggleEvent(Ref<Toggle> inToggle) override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    Ref<InputField> _name;
    Ref<Toggle> _music;
};
