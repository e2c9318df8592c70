#include "payment/PopupPassiveItemShop.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "payment/ItemPackageCard.h"
#include "payment/PackagePurchase.h"
#include "payment/PopupCashShop.h"
#include "server/data/statics/Statics.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/PopupManager.h"

POPUP(PopupPassiveItemShop, .local_path = "Prefabs/UI/Popup/InGame/PopupPassiveItemShop");

using ServerStatics::ItemPackage;

void PopupPassiveItemShop::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("TXT_title", TXT_title)("TXT_content", TXT_content)("BTN_buy1", BTN_buy1)("BTN_buy2", BTN_buy2);
    f("card1", _card1)("card2", _card2);
}

void PopupPassiveItemShop::ReserveBefore(const ComponentType& inNext, int inItemId,
                                         const Callback<const Hashtable&>& inCallback,
                                         const Hashtable& inParam)
{
    AnalyticsManager::ItemShop(AnalyticsManager::EPath::START);
    const auto next = [=, type = &inNext](const Hashtable& inResult) {
        if (inResult.Get<std::string>(CLOSED_BY) != CLOSED_BY_NOT_ENOUGH_CASH)
            PopupManager::Instance().Reserve(*type, {}, inCallback, inParam);
    };
    PopupManager::Instance().Reserve<PopupPassiveItemShop>({}, Callback<const Hashtable&>::Free(next),
                                                           {{EParam::ITEM_ID, inItemId}});
}

void PopupPassiveItemShop::PrevOpen()
{
    const auto find = [this](int inOrder) {
        return Statics::Instance().item_package.First([=, this](const ItemPackage& inPackage) {
            return inPackage.order == inOrder &&
                   inPackage.FirstItem().item_subId == GetParam<int>(EParam::ITEM_ID) &&
                   (inPackage.category == ItemPackage::POPUP_INGAME_PASSIVE_ITEM ||
                    inPackage.category == ItemPackage::POPUP_INGAME_ACTIVE_ITEM);
        });
    };
    _item1 = find(1);
    _item2 = find(2);
    if (_item1) {
        TXT_title->SetText(ProjectExtensions::Locale(_item1->name));
        TXT_content->SetText(ProjectExtensions::Locale(_item1->desc));
        _card1->Show(*_item1);
    }
    if (_item2)
        _card2->Show(*_item2);
    Publish(MessageDepth{"Cash", sortingLayerName(), sortingOrder() + 10});
}

void PopupPassiveItemShop::PostClose()
{
    Publish(MessagePop{"Cash"});
}

void PopupPassiveItemShop::OnButtonEvent(Ref<Button> inButton)
{
    if (inButton == BTN_buy1)
        BuyItem(_item1);
    else if (inButton == BTN_buy2)
        BuyItem(_item2);
    else
        Exit();
}

void PopupPassiveItemShop::Exit()
{
    SetParam(CLOSED_BY, std::string(CLOSED_BY_CLOSE_BUTTON));
    Close();
}

void PopupPassiveItemShop::BuyItem(const ItemPackage* inTarget)
{
    if (!inTarget)
        return;
    if (!PackagePurchase::IsAffordable(*inTarget))
        return OpenCashShopPopup();
    PackagePurchase::Buy(*inTarget, AnalyticsManager::EPath::No_CASH, {this, [this] { Close(); }});
}

void PopupPassiveItemShop::OpenCashShopPopup()
{
    const auto again = [param = _param, callback = _callback](const Hashtable&) {
        PopupManager::Instance().Reserve<PopupPassiveItemShop>({}, callback, param);
    };
    PopupManager::Instance().Reserve<PopupCashShop>({}, Callback<const Hashtable&>::Free(again));
    AnalyticsManager::GoodsShop(AnalyticsManager::EPath::No_CASH);
    SetParam(CLOSED_BY, std::string(CLOSED_BY_NOT_ENOUGH_CASH));
    Close();
}
