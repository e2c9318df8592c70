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

constexpr struct {
    std::string_view type;
    int id;
    EWorldBannerId banner;
} BANNERS[] = {
    {WorldMapManager::PERMANENT_EVENT, PermanentEvent::CASH_TREE, EWorldBannerId::BANNER_ID_CASH_TREE},
    {WorldMapManager::PERMANENT_EVENT, PermanentEvent::SPECIAL_OFFER,
     EWorldBannerId::BANNER_ID_SPECIAL_OFFER},
    {WorldMapManager::PERMANENT_EVENT, PermanentEvent::HOT_TIME_ROULETTE, EWorldBannerId::BANNER_ID_ROULETTE},
    {WorldMapManager::EVENTS, COLLECTION, EWorldBannerId::BANNER_ID_COLLECT_WAFFLE},
};

DateTime DateOf(std::string_view inText)
{
    return DateTime::Parse(inText).value_or(DateTime());
}

auto Candidates(PermanentEvent::EEventId inKind)
{
    return PermanentEventExtension::GetCandidateList(Statics::Instance().permanent_event, inKind);
}
} // namespace

void WorldMapManager::ResetTimeEvent()
{
    TimeEventManager& clock = *TimeEventManager::Instance();
    clock.Callback.Remove(this, &WorldMapManager::OnResponseTimeEvent);
    clock.Callback.Add(this, &WorldMapManager::OnResponseTimeEvent);
    clock.Clear();

    const ServerModel& model = ServerModel::Instance();
    const DateTime ownTreeEnd = DateOf(model.cash_tree->end_date);
    const auto collections =
        EventController::Current().GetEventsByConditionType(EEventCondition::COLLECT_WAFFLES);
    for (const auto* event : Candidates(PermanentEvent::HOT_TIME_ROULETTE))
        clock.AddEvent(PERMANENT_EVENT, event->event_id, event->start(), event->end());
    for (const auto* event : collections)
        clock.AddEvent(EVENTS, COLLECTION, DateOf(event->start), DateOf(event->ui_out));
    for (const auto* event : Candidates(PermanentEvent::SPECIAL_OFFER))
        clock.AddEvent(PERMANENT_EVENT, event->event_id, event->start_date(), event->end_date());
    for (const auto* event : Candidates(PermanentEvent::CASH_TREE))
        clock.AddEvent(PERMANENT_EVENT, event->event_id, event->start_date(),
                       std::max(ownTreeEnd, event->end_date()));

    const auto showIf = [this](bool inIsOn, const char* inType, int inId) {
        if (inIsOn)
            OnResponseTimeEvent(inType, inId, TimeEventManager::EState::REMAINED);
    };
    showIf(PopupHotTimeRoulette::GetUsableEventId() >= 0, PERMANENT_EVENT, PermanentEvent::HOT_TIME_ROULETTE);
    showIf(!collections.empty(), EVENTS, COLLECTION);
    SpecialOfferManager::It().Init();
    showIf(SpecialOfferManager::It().HasRunningOffer(), PERMANENT_EVENT, PermanentEvent::SPECIAL_OFFER);
    showIf(model.localServerTime() <= ownTreeEnd ||
               PermanentEventExtension::FirstEnabledForUI(PermanentEvent::CASH_TREE),
           PERMANENT_EVENT, PermanentEvent::CASH_TREE);
    // A midnight may have passed in a stage, and the tree bears again.
    Publish(UIBannerCashTree::MessageUpdateStatus{});
}

void WorldMapManager::OnResponseTimeEvent(const std::string& inType, int inId,
                                          TimeEventManager::EState inState)
{
    for (const auto& [type, id, banner] : BANNERS) {
        if (type != inType || id != inId)
            continue;
        if (inState != TimeEventManager::EState::END)
            return uiBanner->AddBanner(banner);
        uiBanner->RemoveBanner(banner);
        return TimeEventManager::Instance()->RemoveEvent(inType, inId);
    }
}

// By the server's clock: the frames' time stands still in the background, and runs double in a fast scene.
Routine WorldMapManager::Co_MidnightUpdate()
{
    for (;;) {
        const DateTime midnight = ServerModel::Instance().localServerTime().Midnight() + 24h;
        co_await Until([midnight] { return ServerModel::Instance().localServerTime() >= midnight; });
        ResetAtMidnight();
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
    // A week's events begin at a midnight too.
    EventController::Current().UpdateManualy();
    ResetTimeEvent();
    Server::batch({Server::wpayment_cashtree_info()}).SendBehindSpinner(Callback<bool>::Free(answered));
}
