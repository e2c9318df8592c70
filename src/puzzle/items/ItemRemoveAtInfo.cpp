#include "puzzle/items/ItemRemoveAtInfo.h"
#include "app/services/AnalyticsManager.h"
#include "engine/interface/Label.h"
#include "foundation/GameServices.h"
#include "foundation/settings/GameConfig.h"
#include "payment/PopupPassiveItemShop.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/tutorial/IngameTutoManager.h"
#include "puzzle/presentation/animation/AnimationObject.h"
#include "puzzle/presentation/hud/InGameSettingPanel.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/session/StageSound.h"
#include "ui/PopupManager.h"

COMPONENT(ItemRemoveAtInfo);

using namespace GameEnums::EItemType;

void ItemRemoveAtInfo::Fields(FieldList& f)
{
    f("button", _button)("count", _txtCount)("plus", _imgPlus)("count_base", _imgCountBg);
    f("selected", _imgCountSelectedBg)("lock", _imgLock)("cover", _cover);
}

void ItemRemoveAtInfo::Init()
{
    _isTouchable = true;
    SetContents(false);
}

void ItemRemoveAtInfo::SetContents(bool inPurchasedLast)
{
    const bool isBarred = InGameItemManager::It().IsNotAllowedItem(INGAME_AX);
    const int count = isBarred ? -1 : InGameItemManager::GetOwnedCount(INGAME_AX);
    _imgLock->SetActive(isBarred);
    Unselect();
    SetCount(count);
    _coverIdle.Stop();
    if (count <= 0) {
        _cover->Play("idle1");
        _coverIdle = StartRoutine(Co_IdleCover());
    } else if (inPurchasedLast) {
        RemoveCover({});
        Select();
    } else {
        _cover->Stop(true);
    }
}

void ItemRemoveAtInfo::RemoveCover(Callback<> onRemoved)
{
    _cover->Play("remove1", {this, [=, this] {
                                 _cover->Stop(true);
                                 onRemoved();
                             }});
}

void ItemRemoveAtInfo::SetCount(int inCount)
{
    _itemCount = inCount;
    _imgCountBg->SetActive(inCount > 0 && !GameConfig::IsTester());
    _imgPlus->SetActive(inCount == 0);
    SetCountText(inCount);
}

void ItemRemoveAtInfo::SetCountText(int inCount)
{
    _txtCount->SetText(std::to_string(inCount));
    _txtCount->SetFontSize(inCount > 100 ? 20 : inCount > 10 ? 26 : 28);
}

// What can't be had now and then reminds of itself.
Routine ItemRemoveAtInfo::Co_IdleCover()
{
    constexpr float TIME_FOR_IDLE2 = 10;
    while (_itemCount <= 0) {
        co_await Seconds{TIME_FOR_IDLE2};
        _cover->Play("idle2");
    }
}

void ItemRemoveAtInfo::DecreaseCount()
{
    SetCount(_itemCount - 1);
    if (_itemCount == 0)
        _cover->Play("close1");
}

// ---- The player

void ItemRemoveAtInfo::OnButtonEvent(Ref<::Button>)
{
    if (!_isTouchable || !BlockStableJudge::CheckStable(true) || InGameFlowManager::It().IsLastbloop())
        return;
    BlockTouchManager::It().Clear();
    if (_imgPlus->IsActive())
        return OpenShopPopup();
    IngameTutoManager& tutorial = IngameTutoManager::It();
    if (tutorial.IsPlaying()) {
        if (!tutorial.IsTouchableIndex(InGameTutorialUIMask::ITEM_AX) || !tutorial.CanTouchable())
            return;
        tutorial.SetStatus(EIngameTutoStatus::TOUCH_ITEM_AX);
    }
    if (const auto settings = LayerManager::It().InGameUI->SettingPanel(); settings->PanelOpened())
        settings->ClosePanel();
    Select();
}

void ItemRemoveAtInfo::Select()
{
    const bool isArmed = InGameItemManager::It().ActivateItem(INGAME_AX);
    if (GameConfig::INGAME_MAP_EDITOR)
        return;
    _imgCountSelectedBg->SetActive(isArmed);
    StageSound::Play("UI_Button_Axe");
}

void ItemRemoveAtInfo::Unselect()
{
    _imgCountSelectedBg->SetActive(false);
}

// ---- The shop

// The server hears first of the axes that are gone. While it can't be reached the shop stays closed, and the
// stage goes on.
void ItemRemoveAtInfo::OpenShopPopup()
{
    if (InGameItemManager::It().IsEffectDisplaying())
        return;
    InGameDataManager::It().ReportUsedAxItems({this, &ItemRemoveAtInfo::OnAxesReported});
}

void ItemRemoveAtInfo::OnAxesReported(bool inIsReported)
{
    // The answer may come when the last goal has fallen.
    if (!inIsReported || InGameFlowManager::It().IsLastbloop())
        return;
    BlockTouchManager::It().IsTouchable = false;
    AnalyticsManager::ItemShop(AnalyticsManager::Path::START);
    PopupManager::Instance().Show<PopupPassiveItemShop>(
        {}, {this, &ItemRemoveAtInfo::OnPopupShopClosed},
        {{PopupPassiveItemShop::EParam::ITEM_ID, int(INGAME_AX)}});
}

void ItemRemoveAtInfo::OnPopupShopClosed(const Hashtable& inResult)
{
    BlockTouchManager::It().IsTouchable = true;
    if (!inResult.Has(PopupPassiveItemShop::CLOSED_BY))
        SetContents(true);
}
