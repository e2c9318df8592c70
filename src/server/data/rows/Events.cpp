/*
 * Decides which live events and prizes of the static tables count at this moment, and finds them
 * by id, code or campaign. Once a row is decoded, its texts get real line breaks. An event is live
 * when it is switched on, allowed for this store and version, and within its time;
 * `GetEnabledEvents` joins these three tests, and `GetEnabledEvent` searches its result. Prizes
 * keep to simpler rules, in which the expiry is a question of its own.
 */
#include "server/data/rows/Events.h"
#include "base/Lists.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/helpers/TimeUtil.h"
#include "server/data/records/ServerDate.h"
#include "server/data/statics/Statics.h"

using ExtensionMethod::IsNullOrEmpty;
using namespace ServerStatics;

namespace {
/// Tables write a line break as "\n".
void BreakLines(std::string& ioText)
{
    ioText = Text::Replace(ioText, "\\n", "\n");
}

std::string TextOrNone(const std::string& inText)
{
    return IsNullOrEmpty(inText) ? "" : inText;
}
} // namespace

bool ServerStatics::IsValid(EEventCondition inCondition)
{
    using enum EEventCondition;
    // The `UNKNOWN_` values aren't listed, so they give false although the enum has them.
    return Lists::Has<EEventCondition>({INAPPITEM_ONE_PLUS_ONE, INAPP_CASH_BONUS, CLEAR_N_STAGE, CLEAR_STAGES,
                                        COLLECT_WAFFLES, UNCONDITIONAL_REWARD},
                                       inCondition);
}

void Events::DecodeToCustomData(const Json&)
{
    BreakLines(title);
    BreakLines(msg_name);
}

bool Events::isAllowed() const
{
    // Without a version `chk` has to be 1; with one it has to equal the result of the comparison,
    // so `chk` chooses which side of `ver` is let in.
    return (market == "all" || market == MRVCommon::currentMarketId()) &&
           chk == (ver.empty() ? 1 : MRVCommon::CompareVersion(ver));
}

bool Events::isExpired() const
{
    if (start.empty() || ui_out.empty())
        return true;
    const auto from = ServerDate(start), to = ServerDate(ui_out);
    const DateTime now = TimeUtil::GetDateTimeNowTimeZone();
    // Both ends belong to the event: it is still live at exactly `ui_out`. A time that can't be
    // read counts as expired. `end` plays no part here.
    return !from || !to || now < *from || *to < now;
}

bool Events::hasRewards() const
{
    return !IsNullOrEmpty(item_ids);
}

std::string Events::GetTitle() const
{
    return TextOrNone(title);
}

std::string Events::GetMessage() const
{
    return TextOrNone(msg_name);
}

std::vector<ItemReward> Events::GetItemRewards() const
{
    std::vector<ItemReward> rewards;
    // "event_gifts" is a marker and not an item, so it must not reach `ItemReward`; such an event
    // gives an empty list.
    if (hasRewards() && !isEventGiftReward())
        for (const std::string& entry : Text::Split(item_ids, ','))
            rewards.emplace_back(entry);
    return rewards;
}

TimeSpan Events::GetLeftTime() const
{
    // `isExpired` has to come first: it refuses a `ui_out` that can't be read, which makes the
    // dereference valid. The -1 is only a sign, not an amount, and is also the answer before the
    // event begins.
    return isExpired() ? TimeSpan(-1) : *ServerDate(ui_out) - TimeUtil::GetDateTimeNowTimeZone();
}

ServerDatas::EventProgress* Events::GetProgress() const
{
    return ServerDatas::EventProgress::GetByCampaign(campaign);
}

const Events* Events::GetByCampaign(std::string_view inCampaign)
{
    return Statics::Instance().events.First([&](auto& inRow) { return inRow.campaign == inCampaign; });
}

const Events* Events::GetById(int inId)
{
    return Statics::Instance().events.Find(inId);
}

std::vector<const Events*> Events::GetEnabledEvents()
{
    return Statics::Instance().events.All(
        [](auto& inRow) { return inRow.isEnabled() && inRow.isAllowed() && !inRow.isExpired(); });
}

const Events* Events::GetEnabledEvent(EEventCondition inCondition)
{
    for (const Events* event : GetEnabledEvents())
        if (event->condition_type == int(inCondition))
            return event;
    return nullptr;
}

void EventGifts::DecodeToCustomData(const Json&)
{
    BreakLines(name);
    BreakLines(msg_name);
}

bool EventGifts::hasReward() const
{
    return !IsNullOrEmpty(item_ids);
}

std::string EventGifts::GetMessage() const
{
    return TextOrNone(msg_name);
}

bool EventGifts::IsExpried() const
{
    // These two have to be caught before the date is read, since a text that can't be read counts
    // as expired below.
    if (expire_at.empty() || expire_at == "0")
        return false;
    const auto end = ServerDate(expire_at);
    // The text is in UTC, so it is compared with the server's Unix time and not with the local
    // time that `Events` uses.
    return !end || DateTime::FromUnixMilliseconds(Services.ServerNow()) > *end;
}

const EventGifts* EventGifts::GetByCode(std::string_view inCode)
{
    return Statics::Instance().event_gifts.Find(inCode);
}

const EventGifts* EventGifts::GetByCampaign(std::string_view inCampaign)
{
    // A campaign can have several prizes; this gives only the first.
    return Statics::Instance().event_gifts.First([&](auto& inRow) { return inRow.campaign == inCampaign; });
}

std::vector<const EventGifts*> EventGifts::GetEventGiftsListByCampaign(std::string_view inCampaign)
{
    return Statics::Instance().event_gifts.All([&](auto& inRow) { return inRow.campaign == inCampaign; });
}

std::vector<const EventGifts*> EventGifts::GetEnabledEvents()
{
    // Only the switch counts here; a prize past its `expire_at` is still in the list.
    return Statics::Instance().event_gifts.All([](auto& inRow) { return inRow.isEnabled(); });
}
