#pragma once
#include "ui/MrvPopup.h"

/// Says that stars are won in stages, and leads there.
class PopupNotEnoughNormalJuice : public MrvPopup {
public:
    void OnButtonEvent(Ref<Button> inButton) override;
    void Fields(FieldList& f) override;

protected:
    void PostOpen() override { PlaySound("UI_More_Star", "sfx_ui"); }

private:
    Ref<Button> BTN_confirm;
};
