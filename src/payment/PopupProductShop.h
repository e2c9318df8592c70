#pragma once
#include "ui/MrvPopup.h"

class Label;

/// A sample of a product's popup, with fixed texts. It sells nothing.
class PopupProductShop : public MrvPopup {
public:
    void SetText();
    void OnBtnClicked() { Close(); }
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    Ref<Label> _txtShopName, _txtTitle, _txtSubtitle, _txtButtonName;
    Ref<Button> _btnOK;
};
