#pragma once
#include "ui/MrvPopup.h"

class Figure;
class Label;
class UrlImage;
namespace ServerStatics {
struct Payment;
struct SpecialOfferMrv;
} // namespace ServerStatics

/// Sells one special offer, the `const SpecialOfferMrv*` of the parameter "specialOfferData": with the
/// server's picture of it, or with its goods laid out.
class PopupSpecialOffer : public MrvPopup {
public:
    /// Published when it was bought: its banner goes.
    struct MessageBought {};

    void OnButtonEvent(Ref<Button> inButton) override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    void ShowGoods();
    void ShowPackage();
    void Buy();

    const ServerStatics::SpecialOfferMrv* _offerData = nullptr;
    const ServerStatics::Payment* _payment = nullptr;
    bool _buttonTouchable = true;

    /// Type 0 is plain cash, type 1 a package.
    Ref<SceneObject> _panel, OBJ_Default, OBJ_Type0Container, OBJ_Type1Container, OBJ_ItemContainer,
        OBJ_DiscountPercent, OBJ_Cdn;
    Ref<UrlImage> IMG_CdnImage;
    Ref<Button> BTN_confirm, BTN_close, BTN_withdrawal_right;
    Ref<Label> TXT_itemCountType0, TXT_itemCountType1, TXT_saleRatio, TXT_title;
    Ref<Label> TXT_oldPrice, TXT_currencyMarkOldPrice, TXT_newPrice, TXT_currencyMarkNewPrice;
    Ref<Figure> _spineCharacter;
};
