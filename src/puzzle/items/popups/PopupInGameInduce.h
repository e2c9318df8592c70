#pragma once
#include "ui/MrvPopup.h"

class ItemPackageCard;
class Label;
namespace ServerStatics {
struct ItemPackage;
}

/// Offers an item for the next try: to be used by who has one, else to be bought. TARGET is the id of the
/// offer.
class PopupInGameInduce : public MrvPopup {
public:
    enum class EParam { TARGET };

    void OnButtonEvent(Ref<Button> inButton) override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void PostClose() override;

private:
    void OnBought();
    void EquipAndExit();

    Ref<Label> TXT_title, TXT_content, TXT_use;
    /// How many would be bought.
    Ref<Label> TXT_itemCount;
    Ref<Button> BTN_use, BTN_buy;
    Ref<ItemPackageCard> _card;
    const ServerStatics::ItemPackage* _targetItemPackage = nullptr;
};
