#include "events/WaffleTrade.h"
#include "events/EventController.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "server/client/api/Server.h"
#include "server/client/local/KeptCalls.h"
#include "server/client/local/LocalDataManager.h"
#include "server/data/records/Account.h"

using ServerDatas::EventProgress, ServerDatas::UserFlag;
using ServerStatics::Events;

namespace {
/// `DOUBTFUL` keeps a trade of which nobody knows whether it was done, `UNSEEN` one that was done, until the
/// player sees its prize. Each trade has a number. It lies under the name `IN_DOUBT` on this device, and in a
/// user flag that the server writes together with the trade: if the two are equal, the trade was done.
constexpr const char* IN_DOUBT = "COLLECT_WAFFLE_TRADE";
constexpr KeptCalls DOUBTFUL(EServerMethod::BATCH, IN_DOUBT),
    UNSEEN(EServerMethod::BATCH, "COLLECT_WAFFLE_PRIZE");

/// nullptr as long as the player has collected nothing for it.
const Events* RunningEvent()
{
    const Events* event =
        EventController::Current().FirstEvent(ServerStatics::EEventCondition::COLLECT_WAFFLES);
    return event && event->GetProgress() ? event : nullptr;
}

/// The campaign whose butterflies are traded. By now another may run.
std::string CampaignOf(const ServerCall& inTrade)
{
    for (const auto& [name, value] :
         ServerWire::ReadRequest(inTrade.Form()).value_or(ServerWire::Parameters()))
        if (name == "batch_list")
            return Json::Parse(value, "a trade")[0]["args"]["campaign"].Text();
    return "";
}

/// How many butterflies of the campaign the player has; none when the game doesn't know.
std::optional<int> CountOf(const std::string& inCampaign)
{
    const EventProgress* progress = EventProgress::GetByCampaign(inCampaign);
    return progress ? std::optional(progress->GetDataAsInt()) : std::nullopt;
}

ServerCall SetProgress(const std::string& inCampaign, int inCount)
{
    return Server::event_update_event_progress(inCampaign, 1, std::to_string(inCount));
}

int NumberByTheClock()
{
    return int(DateTime::UtcNow().SinceYearOne().count() % INT_MAX);
}
} // namespace

int WaffleTrade::TradesOfToday()
{
    const auto* flag = UserFlag::GetFlag(TRADES_FLAG);
    if (!flag)
        return 0;
    const DateTime last = DateTime::FromUnixMilliseconds(ExtensionMethod::DoubleValue(flag->updated) * 1000) +
                          (DateTime::Now() - DateTime::UtcNow());
    return last.ToText("MM-dd") == DateTime::Now().ToText("MM-dd") ? ExtensionMethod::IntValue(flag->value)
                                                                   : 0;
}

bool WaffleTrade::IsAllowedToday(const Events& inEvent)
{
    return TradesOfToday() <= inEvent.limit_per_day;
}

bool WaffleTrade::HasUnseen()
{
    return !UNSEEN.IsEmpty();
}

bool WaffleTrade::IsInDoubt(const std::string& inCampaign)
{
    return !DOUBTFUL.IsEmpty() && CampaignOf(DOUBTFUL.All()[0]) == inCampaign;
}

void WaffleTrade::Make(int inTradesOfToday, const Callback<bool>& inOnMade)
{
    if (!DOUBTFUL.IsEmpty())
        return Settle({this, [=, this](bool inIsSettled) {
                           inIsSettled ? Make(inTradesOfToday, inOnMade) : inOnMade(false);
                       }});
    if (HasUnseen()) {
        const ServerCall trade = UNSEEN.All()[0];
        return Send(trade, CountOf(CampaignOf(trade)), inOnMade);
    }
    const Events* event = RunningEvent();
    if (!event || !event->isEventGiftReward())
        return inOnMade(false);
    const std::string& campaign = event->campaign;
    const int had = event->GetProgress()->GetDataAsInt(), price = event->GetConditionValueAsInt();
    if (had < price)
        return inOnMade(false);

    const int gifts = event->msg_type == 0 ? 1 : price > 0 ? had / price : 0;
    const int left = had - gifts * price, number = NumberByTheClock();
    // Tells the count once more: the report of the latest butterflies may have got lost.
    std::vector<ServerCall> batch = {SetProgress(campaign, had),
                                     Server::userflag_update(IN_DOUBT, std::to_string(number))};
    if (event->msg_type == 0)
        batch.insert(batch.end(), {Server::userflag_update(TRADES_FLAG, std::to_string(inTradesOfToday + 1)),
                                   SetProgress(campaign, left), Server::eventgift_complete(campaign)});
    else if (gifts > 0)
        batch.insert(batch.end(), {SetProgress(campaign, left), Server::eventgift_msg(campaign, gifts)});
    const ServerCall trade = Server::batch(batch);
    Send(trade, left, inOnMade);
    _cost = had - left;
    LocalDataManager::Instance().SetUserData(IN_DOUBT, number, false);
    DOUBTFUL.Keep(trade);
}

void WaffleTrade::Send(const ServerCall& inTrade, std::optional<int> inLeft, const Callback<bool>& inOnMade)
{
    const auto answered = [=, this](bool inIsSuccess) {
        // The answer may have brought a count without the latest butterflies.
        if (inIsSuccess && inLeft)
            EventProgress::GetByCampaign(CampaignOf(inTrade))->SetData(std::to_string(*inLeft));
        if (!inTrade.IsOpen()) {
            DOUBTFUL.Forget(inTrade);
            UNSEEN.Forget(inTrade);
        }
        Settle();
        inOnMade(inIsSuccess);
    };
    inTrade.Send({this, answered});
}

// The answer puts the server's count in place of the one here. Meanwhile the player catches no others: a
// stage begins with a request as well, and that waits for this one.
void WaffleTrade::Settle(const Callback<bool>& inOnSettled)
{
    if (DOUBTFUL.IsEmpty())
        return;
    const ServerCall trade = DOUBTFUL.All()[0];
    const std::string campaign = CampaignOf(trade);
    const auto answered = [=, this, count = CountOf(campaign)](bool inIsSuccess) {
        if (inIsSuccess) {
            const auto* latest = UserFlag::GetFlag(IN_DOUBT);
            const bool isDone =
                latest &&
                latest->value == std::to_string(LocalDataManager::Instance().GetUserData<int>(IN_DOUBT));
            if (isDone)
                UNSEEN.Keep(trade);
            DOUBTFUL.Forget(trade);
            if (count) {
                const int total = isDone ? *count - _cost : *count;
                const bool isKnown = CountOf(campaign) == total;
                EventProgress::GetByCampaign(campaign)->SetData(std::to_string(total));
                if (!isKnown && EventController::Current().IsActivated(campaign))
                    SetProgress(campaign, total).Send();
            }
        }
        EventController::Current().ChangedHandler();
        inOnSettled(inIsSuccess);
    };
    Server::batch({Server::userflag(), Server::event_user_event(std::vector{campaign})})
        .Send({this, answered});
}
