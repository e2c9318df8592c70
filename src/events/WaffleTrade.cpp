#include "events/WaffleTrade.h"
#include "events/EventController.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "server/client/api/Server.h"
#include "server/client/local/KeptCalls.h"
#include "server/data/records/Account.h"

using ServerDatas::EventProgress;
using ServerStatics::Events;

namespace {
/// A trade of which nobody knows whether it was done, and one that was, until the player sees its prize.
constexpr KeptCalls DOUBTFUL(EServerMethod::BATCH, "COLLECT_WAFFLE_TRADE"),
    UNSEEN(EServerMethod::BATCH, "COLLECT_WAFFLE_PRIZE");

/// nullptr as long as the player has collected nothing for it.
const Events* RunningEvent()
{
    const Events* event =
        EventController::Current().FirstEvent(ServerStatics::EEventCondition::COLLECT_WAFFLES);
    return event && event->GetProgress() ? event : nullptr;
}

ServerCall SetProgress(const std::string& inCampaign, int inCount)
{
    return Server::event_update_event_progress(inCampaign, 1, std::to_string(inCount));
}

/// What a trade has found, and what it leaves.
std::pair<int, int> CountsOf(const ServerCall& inTrade)
{
    const Json calls = Json::Parse(ServerWire::ReadRequest(inTrade.Form())->back().second);
    const auto countOf = [&](size_t inCall) { return calls[inCall]["args"]["data"].Int(); };
    return {countOf(0), countOf(calls.Count() - 2)};
}
} // namespace

int WaffleTrade::TradesOfToday()
{
    const auto* flag = ServerDatas::UserFlag::GetFlag(TRADES_FLAG);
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

bool WaffleTrade::IsInDoubt()
{
    return !DOUBTFUL.IsEmpty();
}

void WaffleTrade::Make(int inTradesOfToday, const Callback<bool>& inOnMade)
{
    const Events* event = RunningEvent();
    if (!event || !event->isEventGiftReward())
        return inOnMade(false);
    if (IsInDoubt())
        return Settle({this, [=, this](bool inIsSettled) {
                           inIsSettled ? Make(inTradesOfToday, inOnMade) : inOnMade(false);
                       }});
    const std::string& campaign = event->campaign;
    const int had = event->GetProgress()->GetDataAsInt(), price = event->GetConditionValueAsInt();
    if (HasUnseen())
        return Send(UNSEEN.All()[0], campaign, had, inOnMade);
    if (had < price)
        return inOnMade(false);

    const int gifts = event->msg_type == 0 ? 1 : price > 0 ? had / price : 0;
    const int left = had - gifts * price;
    // The report of the latest ones may have got lost.
    std::vector<ServerCall> batch = {SetProgress(campaign, had)};
    if (event->msg_type == 0)
        batch.insert(batch.end(), {Server::userflag_update(TRADES_FLAG, std::to_string(inTradesOfToday + 1)),
                                   SetProgress(campaign, left), Server::eventgift_complete(campaign)});
    else if (gifts > 0)
        batch.insert(batch.end(), {SetProgress(campaign, left), Server::eventgift_msg(campaign, gifts)});
    const ServerCall trade = Server::batch(batch);
    Send(trade, campaign, left, inOnMade);
    DOUBTFUL.Keep(trade);
}

void WaffleTrade::Send(const ServerCall& inTrade, const std::string& inCampaign, int inLeft,
                       const Callback<bool>& inOnMade)
{
    const auto answered = [=, this](bool inIsSuccess) {
        // The server may not have heard of the latest ones.
        if (inIsSuccess)
            EventProgress::GetByCampaign(inCampaign)->SetData(std::to_string(inLeft));
        if (!inTrade.IsOpen()) {
            // It was never done, then: what was done is only told again.
            if (!inIsSuccess && HasUnseen()) {
                const auto [had, left] = CountsOf(inTrade);
                EventProgress::GetByCampaign(inCampaign)->SetData(std::to_string(inLeft + had - left));
            }
            DOUBTFUL.Forget(inTrade);
            UNSEEN.Forget(inTrade);
        }
        Settle();
        inOnMade(inIsSuccess);
    };
    inTrade.Send({this, answered});
}

// Nothing is reported on top of a trade without an answer. So the server's count is still the one from
// before, or the one that the trade has left.
void WaffleTrade::Settle(const Callback<bool>& inOnSettled)
{
    const Events* event = RunningEvent();
    if (!event || !IsInDoubt())
        return;
    const auto answered = [=, this, campaign = event->campaign, trade = DOUBTFUL.All()[0],
                           count = event->GetProgress()->GetDataAsInt()](bool inIsSuccess) {
        if (inIsSuccess) {
            const auto [had, left] = CountsOf(trade);
            EventProgress& progress = *EventProgress::GetByCampaign(campaign);
            const int known = progress.GetDataAsInt();
            if (known == left)
                UNSEEN.Keep(trade);
            DOUBTFUL.Forget(trade);
            // After a new start the trade may be paid in the count that others have been added to.
            const int total = known == left && count >= had ? count - had + left : count;
            progress.SetData(std::to_string(total));
            if (total != known)
                SetProgress(campaign, total).Send();
        }
        EventController::Current().ChangedHandler();
        inOnSettled(inIsSuccess);
    };
    Server::event_user_event(std::vector{event->campaign}).Send({this, answered});
}
