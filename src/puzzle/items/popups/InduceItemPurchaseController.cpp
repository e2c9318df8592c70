#include "puzzle/items/popups/InduceItemPurchaseController.h"
#include "base/Random.h"
#include "foundation/GameServices.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/popups/PopupInGameInduce.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/InGameDataManager.h"
#include "server/data/statics/Statics.h"
#include "social/HeartSimulator.h"
#include "social/InfinityHeartChecker.h"
#include "ui/PopupManager.h"

using ServerStatics::FailItemOffer;

namespace {
/// An offer is due after so many failures since the last clear, and each further one after as many again.
bool IsDue()
{
    const auto interval = Text::ToInt(Services.SystemValue("fail_item_offer_time").value_or(""));
    const InGameDataManager& data = InGameDataManager::It();
    return interval && *interval > 0 &&
           data.GetStageFailCount() >= *interval * (data.GetInducePopupOfferedTime() + 1);
}

/// By the rates, which may leave room for no offer at all.
const FailItemOffer* Draw()
{
    int rest = Random::Int(0, 100);
    return Statics::Instance().fail_item_offer.First([&](const FailItemOffer& inOffer) {
        rest -= inOffer.rate;
        return rest < 0;
    });
}

/// The player knows the item already, and can use it here.
bool IsUsable(const FailItemOffer& inOffer)
{
    const auto* package = Statics::Instance().item_package.Find(inOffer.item_package_id);
    const int item = package ? package->FirstItem().item_subId : 0;
    return item != 0 && !InGameItemManager::It().IsNotAllowedItem(item) &&
           InGameItemManager::GetItemUnlockStage(item) < MissionManager::It().StageIdConverted();
}
} // namespace

bool InduceItemPurchaseController::InducePopupRequired()
{
    const bool hasHeart = HeartSimulator::Instance().HeartCount() >= 1 || InfinityHeartChecker::IsPlaying();
    _target = !GameConfig::INGAME_TESTER && hasHeart && IsDue() ? Draw() : nullptr;
    if (_target && !IsUsable(*_target))
        _target = nullptr;
    return _target;
}

void InduceItemPurchaseController::OpenPopup(Callback<> onClosed)
{
    if (!_target)
        return onClosed();
    InGameDataManager::It().UpdateInducePopupOfferedTime();
    PopupManager::Instance().Show<PopupInGameInduce>(
        {}, Callback<const Hashtable&>::Free([=](const Hashtable&) { onClosed(); }),
        {{PopupInGameInduce::EParam::TARGET, _target->id}});
}
