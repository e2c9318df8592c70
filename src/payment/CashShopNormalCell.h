#pragma once
#include "engine/draw/Sprite.h"
#include "engine/interface/Button.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class Image;
class Label;
class PopupCashShop;
namespace ServerStatics {
struct Payment;
}

/// One offer of the cash shop: how much cash, with which bonus, and the button with its price.
class CashShopNormalCell : public MRVBehaviour, public ButtonListener {
public:
    void SetInfo(PopupCashShop& inParent, const ServerStatics::Payment& inPaymentInfo);
    /// 0 for a row without a limit, too.
    static int GetRemainPayableCount(const ServerStatics::Payment& inPaymentInfo);
    void Purchase();

    void OnButtonEvent(Ref<Button>) override { Purchase(); }
    void Fields(FieldList& f) override;

private:
    void SetDefaultItem();
    void SetEventItem();
    void UpdatePaymentInfo(const ServerStatics::Payment& inBought);

    const ServerStatics::Payment* _paymentInfo = nullptr;
    Ref<PopupCashShop> _container;

    Ref<SceneObject> OBJ_event, IMG_bonus;
    Ref<Image> IMG_cashIcon;
    Ref<Label> TXT_price, TXT_currencySymbol, TXT_oldPrice, TXT_bonus_percent, TXT_event, TXT_remainCount,
        TXT_cash;
    /// By the rows' order.
    std::vector<Asset<Sprite>> m_cash_icons;
};
