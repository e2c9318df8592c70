/*
 * Opens the cash or heart shop when its counter is tapped, provided that the town, the mission
 * list and the story all allow it. A tap that is let through is reported to the analytics before
 * the popup changes.
 */
#include "app/services/AnalyticsManager.h"
#include "foundation/GameServices.h"
#include "payment/PopupCashShop.h"
#include "social/PopupHeartShop.h"
#include "social/hearts/PopupHeartBox.h"
#include "ui/PopupManager.h"
#include "worldmap/counters/TopCounters.h"
#include "worldmap/hud/WorldMapUI.h"
#include "worldmap/missions/PopupNormalMissionList.h"
#include "worldmap/town/WorldMapManager.h"

// From the counters to the shops.

namespace {
bool MayOpenShop()
{
    const auto town = WorldMapManager::Instance;
    const auto list = PopupManager::Instance().GetPopup<PopupNormalMissionList>();
    // The town is tested first because its UI is asked next. A missing mission list doesn't block
    // the tap, only a held one does.
    return town && town->worldMapUI().TakesTapOnTopBar() && !(list && list->IsHeld()) &&
           !Services.IsStoryPlaying();
}
} // namespace

void TopCoinUI::OnClick()
{
    if (!MayOpenShop())
        return;
    AnalyticsManager::GoodsShop(AnalyticsManager::Path::UI);
    PopupManager::Instance().Show<PopupCashShop>();
}

void TopHeartUI::OnClick()
{
    if (!MayOpenShop())
        return;
    AnalyticsManager::HeartShop(AnalyticsManager::Path::UI);
    PopupManager& popups = PopupManager::Instance();
    // Only a heart box on top is closed, with the shop reserved instead of shown directly.
    if (const auto box = popups.topPopup().As<PopupHeartBox>()) {
        box->Close();
        popups.Reserve<PopupHeartShop>();
    } else {
        popups.Show<PopupHeartShop>();
    }
}
