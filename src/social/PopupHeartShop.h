#pragma once
#include "ui/MrvPopup.h"

class ItemPackageCard;
class Label;
namespace ServerStatics {
struct ItemPackage;
}

/// Sells hearts. Friends can't be asked for them yet. C_FROM_POPUP is a `Callback<>` that leads back to where
/// the player came from.
class PopupHeartShop : public MrvPopup, public I_WorldMapUI {
public:
    enum class EParam { C_FROM_POPUP };

    bool TopUIEnable() const override { return true; }
    bool BottomUIEnable() const override { return false; }

    void OnButtonEvent(Ref<Button> inButton) override;
    void Exit() override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void PostClose() override;

private:
    Ref<Label> TXT_title, TXT_balloon;
    Ref<Button> BTN_buy;
    Ref<ItemPackageCard> _card;
    const ServerStatics::ItemPackage* _targetItemPackage = nullptr;
};
