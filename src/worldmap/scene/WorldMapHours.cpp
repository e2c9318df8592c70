#include "app/popups/SimplePopup.h"
#include "events/EventController.h"
#include "events/PermanentEventExtension.h"
#include "events/SpecialOfferManager.h"
#include "events/popups/PopupHotTimeRoulette.h"
#include "foundation/GameServices.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "worldmap/banners/UIBanner.h"
#include "worldmap/banners/UIBannerCashTree.h"
#include "worldmap/town/WorldMapManager.h"

// What the clock changes in the town: the banners of the live events, and the new day.

using ServerStatics::EEventCondition;
using ServerStatics::PermanentEvent;

namespace {
constexpr int COLLECTION = int(EEventCondition::COLLECT_WAFFLES);

DateTime DateOf(std::string_view inText)
{
    return DateTime::Parse(inText).value_or(DateTime());
}

DateTime EndOfOwnTree()
{
    return DateOf(ServerModel::Instance().cash_tree->end_date);
}

bool HasTree()
{
    return ServerModel::Instance().localServerTime() <= EndOfOwnTree() ||
           PermanentEventExtension::FirstEnabledForUI(PermanentEvent::CASH_TREE);
}

bool HasOffer()
{
    SpecialOfferManager::It().Init();
    return SpecialOfferManager::It().HasRunningOffer();
}

bool HasCollection()
{
    EventController::Current().UpdateManualy();
    return EventController::Current().IsAvailable(EEventCondition::COLLECT_WAFFLES);
}

constexpr struct {
    std::string_view type;
    int id;
    EWorldBannerId banner;
    /// Whether there is something to show now.
    bool (*isOn)();
} BANNERS[] = {
    {WorldMapManager::PERMANENT_EVENT, PermanentEvent::CASH_TREE, BANNER_ID_CASH_TREE, HasTree},
    {WorldMapManager::PERMANENT_EVENT, PermanentEvent::SPECIAL_OFFER, BANNER_ID_SPECIAL_OFFER, HasOffer},
    {WorldMapManager::PERMANENT_EVENT, PermanentEvent::HOT_TIME_ROULETTE, BANNER_ID_ROULETTE,
     PopupHotTimeRoulette::CheckUsable},
    {WorldMapManager::EVENTS, COLLECTION, BANNER_ID_COLLECT_WAFFLE, HasCollection},
};

// Its last moment still belongs to a window.
void AddWindow(const char* inType, int inId, DateTime inStart, DateTime inEnd)
{
    TimeEventManager::Instance()->AddEvent(inType, inId, inStart, inEnd + 1ms);
}

/// Those that run, and those that begin later today.
template <class F> void Follow(PermanentEvent::EEventId inKind, F inEndOf)
{
    const auto& table = Statics::Instance().permanent_event;
    for (const auto& windows : {PermanentEventExtension::GetEnableListForUI(table, inKind),
                                PermanentEventExtension::GetCandidateList(table, inKind)})
        for (const PermanentEvent* event : windows)
            AddWindow(WorldMapManager::PERMANENT_EVENT, inKind, event->start(), std::invoke(inEndOf, *event));
}
} // namespace

void WorldMapManager::ResetTimeEvent()
{
    TimeEventManager& clock = *TimeEventManager::Instance();
    clock.Callback.Remove(this, &WorldMapManager::OnResponseTimeEvent);
    clock.Callback.Add(this, &WorldMapManager::OnResponseTimeEvent);
    // After a jump of the clock, windows have ended of which nobody has heard yet.
    clock.UpdateEvent(ServerModel::Instance().localServerTime());
    clock.Clear();

    for (const auto& [type, id, banner, isOn] : BANNERS)
        OnResponseTimeEvent(std::string(type), id, TimeEventManager::EState::REMAINED);
    Follow(PermanentEvent::HOT_TIME_ROULETTE, &PermanentEvent::end);
    Follow(PermanentEvent::SPECIAL_OFFER, &PermanentEvent::end_date);
    Follow(PermanentEvent::CASH_TREE,
           [](auto& inEvent) { return std::max(EndOfOwnTree(), inEvent.end_date()); });
    for (const auto* event :
         EventController::Current().GetEventsByConditionType(EEventCondition::COLLECT_WAFFLES))
        AddWindow(EVENTS, COLLECTION, DateOf(event->start), DateOf(event->ui_out));
    // A midnight may have passed in a stage, and the tree bears again.
    Publish(UIBannerCashTree::MessageUpdateStatus{});
}

// Several windows share a banner, which counts down to the end of one of them.
void WorldMapManager::OnResponseTimeEvent(const std::string& inType, int inId,
                                          TimeEventManager::EState inState)
{
    for (const auto& [type, id, banner, isOn] : BANNERS) {
        if (type != inType || id != inId)
            continue;
        const bool isShown = isOn();
        if (!isShown || inState == TimeEventManager::EState::END)
            uiBanner->RemoveBanner(banner);
        if (isShown)
            uiBanner->AddBanner(banner);
    }
}

// By the server's clock: the frames' time stands still in the background, and runs double in a fast scene. A
// scene isn't interrupted. From noon on, a window across midnight is that of the coming night.
Routine WorldMapManager::Co_MidnightUpdate()
{
    const auto now = [] { return ServerModel::Instance().localServerTime(); };
    for (;;) {
        const DateTime today = now().Midnight(), noon = today + 12h;
        const DateTime next = now() < noon ? noon : today + 24h;
        co_await Until([=] { return now() >= next && !Services.IsStoryPlaying() && !Services.IsLoading(); });
        now().Midnight() == today ? ResetTimeEvent() : ResetAtMidnight();
    }
}

void WorldMapManager::ResetAtMidnight()
{
    const auto answered = [](bool inIsSuccess) {
        if (!inIsSuccess)
            SimplePopup::Alert("E_NETWORK_ERROR", Callback<>::Free([] { Services.GoToTitle(); }),
                               {.titleText = "!"});
        Publish(UIBannerCashTree::MessageUpdateStatus{});
    };
    ResetTimeEvent();
    Server::batch({Server::wpayment_cashtree_info()}).SendBehindSpinner(Callback<bool>::Free(answered));
}
