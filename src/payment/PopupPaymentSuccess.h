#pragma once
#include "ui/MrvPopup.h"

class Figure;
class Label;

/// Thanks the player for a purchase. With the parameter "buy_heart" his hearts and cash are seen above it.
class PopupPaymentSuccess : public MrvPopup, public I_WorldMapUI {
public:
    bool TopUIEnable() const override { return true; }
    bool BottomUIEnable() const override { return false; }

    void OnButtonEvent(Ref<Button>) override { Close(); }
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;

private:
    Ref<Label> TXT_title, TXT_content, TXT_confirm;
    Ref<Figure> m_spine;
};
