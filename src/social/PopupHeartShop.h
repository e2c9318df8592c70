#pragma once
#include "foundation/helpers/ItemIdsData.h"
#include "ui/MrvPopup.h"

class Figure;
class Label;
namespace ServerStatics {
struct ItemPackage;
}

/// Sells hearts, and leads to the friends who give them for nothing. C_FROM_POPUP is a `Callback<>` by which
/// the close button leads back to where the player came from.
class PopupHeartShop : public MrvPopup, public I_WorldMapUI {
public:
    enum class EParam { C_FROM_POPUP };

    bool TopUIEnable() const override { return true; }
    bool BottomUIEnable() const override { return false; }
    /// nullptr when none is on sale.
    const ServerStatics::ItemPackage* GetHeartItemPacakge();

    void OnButtonEvent(Ref<Button> inButton) override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;

private:
    Routine Co_ShowBuyButton();
    void Buy();
    void OnBought(bool inIsSuccess);
    /// Opens this shop again, as it was opened.
    Callback<> WayBack() const;

    Ref<SceneObject> OBJ_heart_lack, OBJ_balloon_lack, OBJ_heart_shop, OBJ_balloon_shop;
    Ref<Button> BTN_invite, BTN_heart_request, BTN_buy;
    Ref<Label> TXT_title, TXT_heart_count, TXT_price;
    Ref<Figure> _lackingFace, _fullFace;
    const ServerStatics::ItemPackage* _targetItemPackage = nullptr;
    ItemIdsData _itemIdsData;
};
