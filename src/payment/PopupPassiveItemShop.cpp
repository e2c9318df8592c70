#include "payment/PopupPassiveItemShop.h"
#include "app/popups/small/IndicatorUI.h"
#include "base/Log.h"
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
    AnalyticsManager::ItemShop(AnalyticsManager::Path::START);
    const auto next = [=, type = &inNext](const Hashtable& inResult) {
        if (inResult.Get<std::string>(CLOSED_BY) != CLOSED_BY_NOT_ENOUGH_CASH)
            PopupManager::Instance().Reserve({type, {}, inCallback, inParam});
    };
    PopupManager::Instance().Reserve<PopupPassiveItemShop>({}, Callback<const Hashtable&>::Free(next),
                                                           {{EParam::ITEM_ID, inItemId}});
}

void PopupPassiveItemShop::PrevOpen()
{
    SetContents();
    Publish(MessageDepth{"Cash", sortingLayerName(), sortingOrder() + 10});
}

void PopupPassiveItemShop::SetContents()
{
    for (const auto& [id, package] : Statics::Instance().item_package) {
        const bool isOnSale = package.category == ItemPackage::POPUP_INGAME_PASSIVE_ITEM ||
                              package.category == ItemPackage::POPUP_INGAME_ACTIVE_ITEM;
        if (GetItemCount(package.item_ids) < 0 || !isOnSale ||
            package.FirstItem().item_subId != GetParam<int>(EParam::ITEM_ID))
            continue;
        if (package.order == 1 || package.order == 2)
            (package.order == 1 ? _item1 : _item2) = &package;
        else
            Log::Error("not defined order : " + std::to_string(package.order));
    }
    if (_item1) {
        TXT_title->SetText(ProjectExtensions::Locale(_item1->name));
        TXT_content->SetText(ProjectExtensions::Locale(_item1->desc));
        _card1->Show(*_item1);
    }
    if (_item2)
        _card2->Show(*_item2);
}

int PopupPassiveItemShop::GetItemCount(const std::string& inItemIds)
{
    if (!inItemIds.empty())
        return ItemIdsData::ParseItemIDs(inItemIds)[0].item_count;
    Log::Error("Parsed ItemIdsData is NULL || Count == 0");
    return -1;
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
        OnCloseButtonClicked();
}

void PopupPassiveItemShop::OnCloseButtonClicked()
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
    const auto bought = [=, this] {
        IndicatorUI::Instance().Show(
            IndicatorText::INDICATOR_BUY_COMPLETE,
            {{IndicatorParam::item_name, inTarget->name},
             {IndicatorParam::item_count, std::to_string(GetItemCount(inTarget->item_ids))}});
        Close();
    };
    PackagePurchase::Buy(*inTarget, AnalyticsManager::Path::No_CASH, {this, bought});
}

void PopupPassiveItemShop::OpenCashShopPopup()
{
    const auto again = [param = _param, callback = _callback](const Hashtable&) {
        PopupManager::Instance().Reserve<PopupPassiveItemShop>({}, callback, param);
    };
    PopupManager::Instance().Reserve<PopupCashShop>({}, Callback<const Hashtable&>::Free(again));
    AnalyticsManager::GoodsShop(AnalyticsManager::Path::No_CASH);
    SetParam(CLOSED_BY, std::string(CLOSED_BY_NOT_ENOUGH_CASH));
    Close();
}
