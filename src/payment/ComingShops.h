#pragma once
#include "ui/MrvPopup.h"

class Label;

/// A shop that isn't built yet: it says so.
class ComingShop : public MrvPopup {
public:
    void OnButtonEvent(Ref<Button>) override { Exit(); }
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    Ref<Label> _title, _text, _ok;
};

class PopupCashShop : public ComingShop {};

/// C_FROM_POPUP is a `Callback<>` that leads back to where the player came from.
class PopupHeartShop : public ComingShop {
public:
    enum class EParam { C_FROM_POPUP };
    void Exit() override;
};
