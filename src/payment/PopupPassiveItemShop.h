#pragma once
#include "ui/MrvPopup.h"

class ItemPackageCard;
class Label;
namespace ServerStatics {
struct ItemPackage;
}

/// Sells one item of the puzzle, named by ITEM_ID, in two sizes. When it has closed, CLOSED_BY says why;
/// after a purchase there is none. Who lacks cash is led to the cash shop and back here.
class PopupPassiveItemShop : public MrvPopup, public I_WorldMapUI {
public:
    enum class EParam { ITEM_ID };
    static constexpr const char *CLOSED_BY = "CLOSED_BY", *CLOSED_BY_CLOSE_BUTTON = "CLOSED_BY_CLOSE_BUTTON",
                                *CLOSED_BY_NOT_ENOUGH_CASH = "CLOSED_BY_NOT_ENOUGH_CASH";

    /// Opens this shop when the present popup has closed, and after the shop the popup T, with this callback
    /// and these parameters.
    template <class T>
    static void ReserveBefore(int inItemId, const Callback<const Hashtable&>& inCallback,
                              const Hashtable& inParam)
    {
        ReserveBefore(ComponentType::Of<T>(), inItemId, inCallback, inParam);
    }

    bool TopUIEnable() const override { return true; }
    bool BottomUIEnable() const override { return false; }

    void OnButtonEvent(Ref<Button> inButton) override;
    void OnCloseButtonClicked();
    void Exit() override { OnCloseButtonClicked(); }
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void PostClose() override;

private:
    static void ReserveBefore(const ComponentType& inNext, int inItemId,
                              const Callback<const Hashtable&>& inCallback, const Hashtable& inParam);
    void SetContents();
    /// Of the first entry; -1 for none.
    static int GetItemCount(const std::string& inItemIds);
    void BuyItem(const ServerStatics::ItemPackage* inTarget);
    void OpenCashShopPopup();

    Ref<Label> TXT_title, TXT_content;
    Ref<Button> BTN_buy1, BTN_buy2;
    Ref<ItemPackageCard> _card1, _card2;
    const ServerStatics::ItemPackage *_item1 = nullptr, *_item2 = nullptr;
};
