#include "standin/server/LiveEvents.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "server/data/records/Items.h"
#include "server/data/rows/Events.h"
#include "standin/server/Mailbox.h"

using namespace ServerDatas;
using ServerStatics::EEventCondition;
using enum EEventCondition;

namespace {
constexpr const char *PROGRESS = "event_progress_set", *GIFTS = "user_event_gift_list";
/// What the game doesn't hear of, by campaign: the run that has rewarded the player; what he has handed in;
/// the stage that he had come to when he last brought something; and how often he has traded, on which day.
constexpr const char *REWARDED = "event_rewarded", *CREDIT = "event_credit", *CATCH = "event_catch",
                     *TRADES = "event_trades";

PlayerRecords Books(const PlayerCall& inCall)
{
    return inCall.player.Of(inCall.player.Player());
}

DateTime DateOf(const Json& inText)
{
    return DateTime::Parse(inText.Text()).value_or(DateTime());
}

EEventCondition ConditionOf(const Json& inEvent)
{
    return EEventCondition(inEvent["condition_type"].Int());
}

bool IsRunning(const PlayerCall& inCall, const Json& inEvent)
{
    return inEvent["enabled"].Int() != 0 && DateOf(inEvent["start"]) <= inCall.LocalNow() &&
           inCall.LocalNow() < DateOf(inEvent["ui_out"]) + 1s;
}

bool HasRewarded(const PlayerCall& inCall, const Json& inEvent)
{
    return Books(inCall).Read(REWARDED, inEvent["campaign"].Text())["start"] == inEvent["start"];
}

/// The one that the call names.
const Json& EventOf(const PlayerCall& inCall)
{
    const Json& event = inCall.tables.Find("events", "campaign", inCall.args["campaign"].Text());
    if (!IsRunning(inCall, event))
        throw Refusal{ERefusal::EVENT_OVER, "no such event runs"};
    return event;
}

// ---- Progress and rewards

void TellProgress(const PlayerCall& inCall)
{
    for (const std::string& campaign : inCall.Ids("campaign_list"))
        if (const Json progress = inCall.player.Read(PROGRESS, campaign); !progress.IsNothing())
            inCall.player.answer.At(PROGRESS).Set(campaign, progress);
}

void ChangeCredit(const PlayerCall& inCall, const Json& inEvent, int64_t inChange)
{
    const std::string& campaign = inEvent["campaign"].Text();
    const int credit = Books(inCall).Read(CREDIT, campaign)["count"].Int();
    if (credit + inChange < 0)
        throw Refusal{ERefusal::NOT_ENOUGH, "too little was handed in"};
    Books(inCall).Write(Json().Set("count", Sum(credit, inChange)), CREDIT, campaign);
}

// What is collected in stages grows only with those that were cleared since.
void CheckCatch(const PlayerCall& inCall, const std::string& inCampaign, int inRise)
{
    const int stage = inCall.player.Read("stage_info")["current_stage"].Int(),
              known = Books(inCall).Read(CATCH, inCampaign)["stage"].Int();
    // A repair may have set him back to the first.
    const int cleared = stage - (known < 1 || known > stage ? 1 : known);
    if (inRise > cleared * inCall.tables.Setting("bombs_limit"))
        throw Refusal{ERefusal::NOT_ALLOWED, "no stage brings so much"};
    Books(inCall).Write(Json().Set("stage", stage), CATCH, inCampaign);
}

void SetProgress(const PlayerCall& inCall)
{
    const Json& event = EventOf(inCall);
    const int count = inCall.args["data"].Int();
    if (count < 0)
        throw Refusal{ERefusal::NOT_ALLOWED, "nobody has less than nothing"};
    auto progress = inCall.player.Get<EventProgress>(PROGRESS, event["campaign"].Text());
    const int rise = count - progress.GetDataAsInt();
    if (ConditionOf(event) == COLLECT_WAFFLES)
        rise < 0 ? ChangeCredit(inCall, event, -rise) : CheckCatch(inCall, event["campaign"].Text(), rise);
    progress.user_id = inCall.player.Player();
    progress.campaign = event["campaign"].Text();
    progress.state = inCall.args["state"].Text();
    progress.data = std::to_string(count);
    progress.updated = inCall.LocalNow().ToText();
    inCall.player.Keep(progress, PROGRESS, progress.campaign);
}

bool IsMet(const PlayerCall& inCall, const Json& inEvent)
{
    const int stage = inCall.player.Read("stage_info")["current_stage"].Int();
    switch (ConditionOf(inEvent)) {
    case UNCONDITIONAL_REWARD:
        return true;
    case CLEAR_N_STAGE:
        return stage >= inEvent["condition_val"].Int();
    case CLEAR_STAGES: {
        // The game tells the player's target, but none is nearer than that of a player who began at stage 1.
        const Json target = inCall.player.Read(PROGRESS, inEvent["campaign"].Text())["data"];
        return !target.IsNothing() && stage >= target.Int() && stage > inEvent["condition_val"].Int();
    }
    case INAPPITEM_ONE_PLUS_ONE:
        return std::ranges::any_of(
            inCall.tables.FindAll("payment", "market_item_id", inEvent["condition_val"].Text()),
            [&](const Json* inRow) {
                return LiveEvents::PurchasesSince(inCall, *inRow, inEvent["start"].Text()) > 0;
            });
    default:
        return false;
    }
}

/// False for a repeat. That is no fault: a refusal would undo the rest of its batch.
bool ClaimOnce(const PlayerCall& inCall, const Json& inEvent)
{
    if (HasRewarded(inCall, inEvent))
        return false;
    if (!IsMet(inCall, inEvent))
        throw Refusal{ERefusal::NOT_ALLOWED, "the event's condition isn't met"};
    Books(inCall).Write(Json().Set("start", inEvent["start"]), REWARDED, inEvent["campaign"].Text());
    return true;
}

void GiveReward(const PlayerCall& inCall)
{
    if (const Json& event = EventOf(inCall); ClaimOnce(inCall, event))
        inCall.Give(event["item_ids"].Text());
}

// ---- Gifts

/// To all players together.
int TimesGiven(const PlayerCall& inCall, const Json& inGift)
{
    return inCall.player.Of("").Read("event_gifts_given", inGift["code"].Text())["amount"].Int();
}

void TellGiftStats(const PlayerCall& inCall)
{
    for (const std::string& campaign : inCall.Ids("campaign"))
        for (const Json* gift : inCall.tables.FindAll("event_gifts", "campaign", campaign)) {
            EventGiftStat stat;
            stat.DecodeFromJson(*gift);
            stat.amount = std::to_string(TimesGiven(inCall, *gift));
            inCall.player.answer.At("event_gift_stat_set").Set(stat.code, ToJson(stat));
        }
}

/// Pays for a draw and makes it. None for a repeat.
const Json* Draw(const PlayerCall& inCall, const Json& inEvent)
{
    if (ConditionOf(inEvent) == COLLECT_WAFFLES)
        ChangeCredit(inCall, inEvent, -std::max(inEvent["condition_val"].Int(), 1));
    else if (!ClaimOnce(inCall, inEvent))
        return nullptr;
    auto gifts = inCall.tables.FindAll("event_gifts", "campaign", inEvent["campaign"].Text());
    std::erase_if(gifts, [&](const Json* inGift) {
        const int budget = (*inGift)["budget"].Int();
        return (*inGift)["enabled"].Int() == 0 || (budget > 0 && TimesGiven(inCall, *inGift) >= budget);
    });
    const Json* gift = inCall.chance.Draw(gifts, "weight");
    if (!gift)
        throw Refusal{ERefusal::EVENT_OVER, "the event has no gift left"};
    inCall.player.Of("").Write(Json().Set("amount", TimesGiven(inCall, *gift) + 1), "event_gifts_given",
                               (*gift)["code"].Text());
    return gift;
}

/// "" for a real thing.
std::string ItemsOf(const Json& inGift)
{
    return ExtensionMethod::IsNullOrEmpty(inGift["item_ids"].Text()) ? "" : inGift["item_ids"].Text();
}

void Mail(const PlayerCall& inCall, const Json& inGift, int inType)
{
    Message message;
    message.item_ids = ItemsOf(inGift);
    message.m_type = message.item_ids.empty() ? EEventMessageType::GIFT_PRIZES : inType;
    message.campaign = inGift["campaign"].Text();
    message.gift_code = inGift["code"].Text();
    if (message.item_ids.empty()) {
        message.user_event_gift_id = int(Books(inCall).ReadAll(GIFTS).Count()) + 1;
        UserEventGift own;
        own.id = std::to_string(message.user_event_gift_id);
        own.user_id = inCall.player.Player();
        own.gift_code = message.gift_code;
        own.campaign = message.campaign;
        own.amount = "1";
        own.created = inCall.LocalNow().ToText();
        Books(inCall).Keep(own, GIFTS, own.id);
    }
    Mailbox(inCall).Deliver(message);
}

void TellRaffle(const PlayerCall& inCall, const std::string& inCode, const std::string& inItemIds)
{
    inCall.player.answer.Set("user_event_raffle_result",
                             Json().Set("code", inCode).Set("item_ids", inItemIds));
}

// The game allows one more than the limit, and counts by the days of the device: two of them can lie within
// one of ours.
void CountTrade(const PlayerCall& inCall, const Json& inEvent)
{
    const std::string &campaign = inEvent["campaign"].Text(), today = inCall.LocalNow().Midnight().ToText();
    const Json before = Books(inCall).Read(TRADES, campaign);
    const int trades = before["day"].Text() == today ? before["count"].Int() : 0;
    if (trades >= 2 * (inEvent["limit_per_day"].Int() + 1))
        throw Refusal{ERefusal::NOT_ALLOWED, "enough for today"};
    Books(inCall).Write(Json().Set("day", today).Set("count", trades + 1), TRADES, campaign);
}

void GiveGift(const PlayerCall& inCall)
{
    const Json& event = EventOf(inCall);
    if (ConditionOf(event) == COLLECT_WAFFLES)
        CountTrade(inCall, event);
    const Json* gift = Draw(inCall, event);
    if (!gift)
        return;
    if (const int type = (*gift)["msg_type"].Int(); type != 0)
        Mail(inCall, *gift, type);
    else
        inCall.Give(ItemsOf(*gift));
    Mailbox(inCall).TellCounts();
    TellRaffle(inCall, (*gift)["code"].Text(), ItemsOf(*gift));
}

void MailTickets(const PlayerCall& inCall)
{
    constexpr int MOST_AT_ONCE = 1000;
    const Json& event = EventOf(inCall);
    const int count = inCall.args["count"].Int(), type = event["msg_type"].Int();
    if (type == 0)
        throw Refusal{ERefusal::NOT_ALLOWED, "the event gives its gifts one by one"};
    if (count > MOST_AT_ONCE)
        throw Refusal{ERefusal::NOT_ALLOWED, "no mailbox holds so many"};
    for (int i = 0; i < count; ++i)
        if (const Json* gift = Draw(inCall, event))
            Mail(inCall, *gift, type);
    Mailbox(inCall).TellCounts();
}

void AcceptTicket(const PlayerCall& inCall)
{
    Mailbox mailbox(inCall);
    const auto ticket = mailbox.Take(inCall.args["msg_id"].Text());
    if (!ticket || ticket->m_type != EEventMessageType::GIFT_TICKET)
        throw Refusal{ERefusal::NOT_ALLOWED, "there is no such ticket"};
    inCall.Give(ticket->item_ids);
    mailbox.TellCounts();
    TellRaffle(inCall, ticket->gift_code, ticket->item_ids);
}

void TellOwnGifts(const PlayerCall& inCall)
{
    Json list = Json::Array();
    const Json all = inCall.player.ReadAll(GIFTS);
    for (const auto& [id, gift] : all.Members())
        // Without a letter the game takes the first of a code for the one to be sent, so those that have no
        // address come first.
        if (gift["campaign"] == inCall.args["campaign"] && !gift.Has("shipping"))
            list.Add(gift);
    for (const auto& [id, gift] : all.Members())
        if (gift["campaign"] == inCall.args["campaign"] && gift.Has("shipping"))
            list.Add(ToJson(FromJson<UserEventGift>(gift)));
    inCall.player.answer.Set(GIFTS, std::move(list));
}

// The address goes into no answer, and into no log.
void KeepAddress(const PlayerCall& inCall)
{
    const std::string& id = inCall.args["user_event_gift_id"].Text();
    Json gift = Books(inCall).Read(GIFTS, id);
    if (gift.IsNothing() || gift["gift_code"] != inCall.args["gift_code"])
        throw Refusal{ERefusal::NOT_ALLOWED, "the player hasn't won that"};
    Books(inCall).Write(gift.Set("shipping", inCall.args["data"]).Set("updated", inCall.LocalNow().ToText()),
                        GIFTS, id);
    TellOwnGifts(inCall);
}

// ---- The roulette

/// When its present window began; none while it is shut.
std::optional<DateTime> WindowOf(const Json& inEvent, DateTime inNow)
{
    const auto clock = [&](const char* inName) {
        return DateOf("2000-01-01 " + inEvent[inName].Text()).TimeOfDay();
    };
    const DateTime start =
        inNow.Midnight() + clock("start") - (inNow.TimeOfDay() < clock("start") ? 24h : 0h);
    const TimeSpan length = clock("end") - clock("start") + (clock("end") <= clock("start") ? 24h : 0h);
    const std::string weekday = std::to_string((inNow.SinceYearOne() / 24h + 1) % 7);
    const bool isOpen = inEvent["enabled"].Int() == 1 &&
                        ServerStatics::HasWord(inEvent["week_days"].Text(), weekday) &&
                        DateOf(inEvent["start_date"]) <= inNow && inNow <= DateOf(inEvent["end_date"]) &&
                        inNow <= start + length;
    return isOpen ? std::optional(start) : std::nullopt;
}

void Spin(const PlayerCall& inCall)
{
    const std::string& wheel = inCall.args["event_id"].Text();
    Json prize = Json().Set("id", 0).Set("item_ids", "0:0:0");
    for (const Json* event : inCall.tables.FindAll("permanent_event", "event_id", "1")) {
        const auto window = WindowOf(*event, inCall.LocalNow());
        if ((*event)["subevent_id"].Text() != wheel || !window ||
            DateOf(Books(inCall).Read("roulette_spun")["at"]) >= *window)
            continue;
        if (const Json* drawn =
                inCall.chance.Draw(inCall.tables.FindAll("roulette_reward", "event_id", wheel), "rate")) {
            Books(inCall).Write(Json().Set("at", inCall.LocalNow().ToText()), "roulette_spun");
            inCall.Give((*drawn)["item_ids"].Text());
            prize.Set("id", (*drawn)["id"]).Set("item_ids", (*drawn)["item_ids"]);
        }
    }
    inCall.player.answer.Set("roulette_reward", std::move(prize));
}

constexpr PlayerCallRow ROWS[] = {
    {"event/campaign", LiveEvents::TellCampaigns},
    {"event/user/event", TellProgress},
    {"event/update/event/progress", SetProgress},
    {"event/update", GiveReward},
    {"eventgift/stat", TellGiftStats},
    {"eventgift/complete", GiveGift},
    {"eventgift/msg", MailTickets},
    {"eventgift/raffle", AcceptTicket},
    {"eventgift/update", KeepAddress},
    {"eventgift/user/gift", TellOwnGifts},
    {"roulette", Spin},
};
} // namespace

constinit const std::span<const PlayerCallRow> EVENT_CALLS = ROWS;

std::vector<const Json*> LiveEvents::Open(const PlayerCall& inCall)
{
    std::vector<const Json*> events;
    for (const Json& event : inCall.tables.Rows("events").Items())
        if (IsRunning(inCall, event) && !HasRewarded(inCall, event))
            events.push_back(&event);
    return events;
}

void LiveEvents::TellCampaigns(const PlayerCall& inCall)
{
    Json campaigns = Json::Array();
    for (const Json* event : Open(inCall))
        campaigns.Add(Json().Set("campaign", (*event)["campaign"]));
    inCall.player.answer.Set("event_campaign_list", std::move(campaigns));
}

int LiveEvents::PurchasesSince(const PlayerCall& inCall, const Json& inPayment, const std::string& inDate)
{
    const Json stats = inCall.player.Read("payment_stats_total_set", inPayment["id"].Text());
    return int(
        std::ranges::count_if(Text::Split(stats["created"].Text(), ','), [&](const std::string& inBought) {
            return !inBought.empty() && DateOf(inBought) >= DateOf(inDate);
        }));
}
