#include "social/PopupHeartShop.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "payment/ItemPackageCard.h"
#include "payment/PackagePurchase.h"
#include "server/data/statics/Statics.h"
#include "social/HeartSimulator.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/PopupManager.h"

POPUP(PopupHeartShop, .local_path = "Prefabs/UI/Popup/WorldMap/Shop/PopupHeartShop", .sync = false);

using ProjectExtensions::Locale;
using ServerStatics::ItemPackage;

void PopupHeartShop::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("TXT_title", TXT_title)("TXT_balloon", TXT_balloon)("BTN_buy", BTN_buy)("card", _card);
}

void PopupHeartShop::PrevOpen()
{
    MrvPopup::PrevOpen();
    const bool isLacking = !HeartSimulator::Instance().IsFull();
    TXT_title->SetText(Locale(isLacking ? "POPUP_HEART_SHOP_TITLE_HEART_LACK" : "POPUP_HEART_SHOP_TITLE"));
    TXT_balloon->SetText(
        Locale(isLacking ? "POPUP_HEART_SHOP_SPEECH_HEART_LACK" : "POPUP_HEART_SHOP_SPEECH_HEART_FULL"));
    _targetItemPackage =
        ItemPackage::GetItemPackageByItemId(0, ItemPackage::POPUP_HEART_SHOP, ItemPackage::NORMAL);
    _card->sceneObject().SetActive(_targetItemPackage);
    if (_targetItemPackage)
        _card->Show(*_targetItemPackage);
    Publish(MessageDepth{"Heart,Cash", sortingLayerName(), sortingOrder() + 1});
}

void PopupHeartShop::PostClose()
{
    Publish(MessagePop{"Heart,Cash"});
}

void PopupHeartShop::OnButtonEvent(Ref<Button> inButton)
{
    if (inButton == BTN_buy)
        PackagePurchase::Buy(*_targetItemPackage, AnalyticsManager::EPath::HEART_SHOP,
                             {this, &PopupHeartShop::Exit});
    else
        Exit();
}

void PopupHeartShop::Exit()
{
    GetParam<Callback<>>(EParam::C_FROM_POPUP)();
    Close();
}
