#include "puzzle/items/popups/PopupInGameInduce.h"
#include "app/popups/small/IndicatorUI.h"
#include "base/Log.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "payment/ItemPackageCard.h"
#include "payment/PackagePurchase.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/rules/MissionManager.h"
#include "server/data/statics/Statics.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/PopupAttribute.h"

POPUP(PopupInGameInduce, .local_path = "Prefabs/UI/Popup/InGame/PopupInGameInduce");

using ProjectExtensions::Locale;

void PopupInGameInduce::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("TXT_title", TXT_title)("TXT_content", TXT_content)("TXT_use", TXT_use)("BTN_use", BTN_use);
    f("BTN_buy", BTN_buy)("card", _card)("TXT_itemCount", TXT_itemCount);
}

void PopupInGameInduce::PrevOpen()
{
    const auto& offer = *Statics::Instance().fail_item_offer.Find(GetParam<int>(EParam::TARGET));
    _targetItemPackage = Statics::Instance().item_package.Find(offer.item_package_id);
    if (!_targetItemPackage)
        return Log::Error("valid item_package is NOT exist");
    if (_targetItemPackage->item_ids.empty()) {
        _targetItemPackage = nullptr;
        return Log::Error("Parsed ItemIdsData is NULL || Count == 0");
    }
    TXT_title->SetText(Locale(offer.title));
    TXT_content->SetText(Locale(offer.contents, MissionManager::It().StageIdConverted()));
    TXT_use->SetText(Locale("POPUP_BUTTON_TEXT_USE"));
    _card->Show(*_targetItemPackage);
    const bool isOwned = InGameItemManager::GetOwnedCount(_targetItemPackage->FirstItem().item_subId) > 0;
    if (!isOwned)
        Publish(MessageDepth{"Cash", sortingLayerName(), sortingOrder() + 10, false});
    BTN_use->sceneObject().SetActive(isOwned);
    BTN_buy->sceneObject().SetActive(!isOwned);
    TXT_itemCount->sceneObject().SetActive(!isOwned);
    TXT_itemCount->SetText(Text::Format("X{0}", _targetItemPackage->FirstItem().item_count));
}

void PopupInGameInduce::PostClose()
{
    Publish(MessagePop{"Cash"});
}

void PopupInGameInduce::OnButtonEvent(Ref<Button> inButton)
{
    if (!_targetItemPackage)
        Exit();
    else if (inButton == BTN_use)
        EquipAndExit();
    else if (inButton == BTN_buy)
        PackagePurchase::Buy(*_targetItemPackage, AnalyticsManager::Path::No_CASH,
                             {this, &PopupInGameInduce::OnBought});
    else
        Exit();
}

void PopupInGameInduce::OnBought()
{
    const auto item = _targetItemPackage->FirstItem();
    IndicatorUI::Instance().Show(
        IndicatorText::INDICATOR_BUY_COMPLETE,
        {{IndicatorParam::item_name, Text::Format("INGAME_ITEM_{0}", item.item_subId)},
         {IndicatorParam::item_count, std::to_string(item.item_count)}});
    EquipAndExit();
}

void PopupInGameInduce::EquipAndExit()
{
    InGameItemManager::It().EquipPassiveItem(_targetItemPackage->FirstItem().item_subId);
    Exit();
}
