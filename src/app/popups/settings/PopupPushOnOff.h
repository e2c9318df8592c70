#pragma once
#include "ui/MrvPopup.h"

/// Confirms, with the date, that notifications were switched on or off. Its parameter is "isDisabled", a
/// bool.
class PopupPushOnOff : public MrvPopup {
public:
    void OnButtonEvent(Ref<Button>) override { Close(); }
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    Ref<Label> TXT_title, TXT_date, TXT_desc;
};
