#pragma once
#include "ui/MrvPopup.h"

class Label;

/// Sells cash. Not built yet: it says so.
class PopupCashShop : public MrvPopup {
public:
    void OnButtonEvent(Ref<Button>) override { Exit(); }
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    Ref<Label> _title, _text, _ok;
};
