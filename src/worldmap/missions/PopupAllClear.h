#pragma once
#include "ui/MrvPopup.h"

class Label;

/// Says that all stages are cleared, and leads to the store when a newer version has more.
class PopupAllClear : public MrvPopup {
public:
    /// The popup stays.
    void OnYes();

    void OnButtonEvent(Ref<Button> inButton) override { inButton == _btnYes ? OnYes() : Close(); }
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    Ref<Button> _btnYes, _btnLater, _btnConfirm;
    Ref<Label> _textDesc;
};
