#include "events/EventController.h"
#include "app/popups/StorageAlert.h"
#include "engine/files/Disk.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "storage/FileIOExtension.h"

using ExtensionMethod::IntValue;
using ServerDatas::EventProgress;
using ServerStatics::EEventCondition, ServerStatics::Events, ServerStatics::EventGifts;
using enum EEventCondition;

namespace {
constexpr float LONG_ABSENCE = 30;
constexpr int FIRST_STAGE_WITH_WAFFLES = 3;

Ref<EventController> REGISTERED;

ServerModel& Model()
{
    return ServerModel::Instance();
}

/// The rows of these keys, without those that the table has lost since.
template <class Key, class F> auto RowsOf(const std::vector<Key>& inKeys, F inFind)
{
    std::vector<decltype(inFind(inKeys[0]))> rows;
    for (const Key& key : inKeys)
        if (const auto row = inFind(key))
            rows.push_back(row);
    return rows;
}

template <class Row, class F> const Row* FirstOf(const std::vector<const Row*>& inRows, F inFits)
{
    const auto found = std::ranges::find_if(inRows, inFits);
    return found == inRows.end() ? nullptr : *found;
}

ServerCall SetProgress(const Events& inEvent, int inValue)
{
    return Server::event_update_event_progress(inEvent.campaign, 1, std::to_string(inValue));
}

/// Hands on what was drawn, and forgets it: each draw is told once.
void TellRaffle(const EventController::RaffleCallback& inHandler, bool inIsSuccess)
{
    if (!inHandler)
        return;
    const auto result = *std::exchange(Model().user_event_raffle_result, {});
    inHandler(inIsSuccess, result.code.empty() ? nullptr : &result);
}

/// Each player has a file of his own. It is enciphered with its name.
std::string FileName()
{
    return ExtensionMethod::MD5("live_event_store" + Model().user_id());
}

std::string FilePath()
{
    return Disk::CacheFolder() + "/" + FileName();
}
} // namespace

struct EventController::Report {
    Batch calls;
    std::vector<EventReward> rewards;

    void ProcessReward(const Events& inEvent)
    {
        if (inEvent.isEventGiftReward())
            calls.push_back(inEvent.msg_type != 0 ? Server::eventgift_msg(inEvent.campaign, 1)
                                                  : Server::eventgift_complete(inEvent.campaign));
        else if (inEvent.hasRewards())
            calls.push_back(Server::event_update(inEvent.campaign, inEvent.item_ids));
        else
            return;
        for (const std::string& item : Text::Split(inEvent.item_ids, ','))
            rewards.emplace_back(&inEvent, item);
    }
};

EventController& EventController::Current()
{
    static EventController none;
    return REGISTERED ? *REGISTERED : none;
}

// ---- What the registry tells

void EventController::InitializeController()
{
    REGISTERED = this;
    _firsttimeEnteredLobby = true;
    UpdateManualy();
    LoadFromFile();
    Services.LiveEventValues = [](int inCondition) {
        std::vector<std::string> values;
        for (const Events* event : Current().GetEventsByConditionType(EEventCondition(inCondition)))
            values.push_back(event->condition_val);
        return values;
    };
}

void EventController::FinalizeController()
{
    _storage.Clear();
    _enabledEvents.clear();
    ExpiredEventHandler.Clear();
}

void EventController::OnEnterLobby()
{
    UpdateManualy();
    if (!std::exchange(_firsttimeEnteredLobby, false))
        return;
    Report report;
    UpdateUnconditionalRewardEvent(report);
    UpdateTargetStageClearEvent(report);
    UpdateStageClearEvent(report);
    RequestEssentialServerModel(report.calls);
    Send(report);
    _trade.Settle();
}

void EventController::OnEnterFocus(float inElapsedTime)
{
    if (inElapsedTime >= LONG_ABSENCE)
        UpdateManualy();
}

void EventController::OnClearedGame()
{
    // The last answer may have ended a campaign, whose reward mustn't be asked for again.
    UpdateManualy();
    Report report;
    UpdateTargetStageClearEvent(report);
    UpdateStageClearEvent(report);
    UpdateCollectWafflesEvent(report);
    if (report.calls.empty())
        return;
    report.calls.push_back(Server::event_campaign());
    Send(report);
}

// ---- The rules

void EventController::UpdateUnconditionalRewardEvent(Report& ioReport) const
{
    for (const Events* event : GetEventsByConditionType(UNCONDITIONAL_REWARD))
        ioReport.ProcessReward(*event);
}

void EventController::UpdateTargetStageClearEvent(Report& ioReport) const
{
    for (const Events* event : GetEventsByConditionType(CLEAR_N_STAGE))
        if (event->GetConditionValueAsInt() <= Model().currentStage())
            ioReport.ProcessReward(*event);
}

// The progress of such an event is the stage to be reached, fixed when the player first meets the event.
void EventController::UpdateStageClearEvent(Report& ioReport) const
{
    for (const Events* event : GetEventsByConditionType(CLEAR_STAGES)) {
        const EventProgress* target = event->GetProgress();
        if (!target)
            ioReport.calls.push_back(
                SetProgress(*event, Model().currentStage() + event->GetConditionValueAsInt()));
        else if (Model().currentStage() >= target->GetDataAsInt())
            ioReport.ProcessReward(*event);
    }
}

void EventController::UpdateCollectWafflesEvent(Report& ioReport)
{
    if (Model().currentStage() < FIRST_STAGE_WITH_WAFFLES)
        return;
    const int earned =
        std::min(Services.CrossBlocksMade(), IntValue(Services.SystemValue("bombs_limit").value_or("100")));
    for (const Events* event : GetEventsByConditionType(COLLECT_WAFFLES)) {
        EventProgress& progress = Model().event_progress_set[event->campaign];
        progress.campaign = event->campaign;
        const int total = progress.GetDataAsInt() + earned;
        progress.SetData(std::to_string(total));
        if (!WaffleTrade::IsInDoubt(event->campaign))
            ioReport.calls.push_back(SetProgress(*event, total));
    }
    _trade.Settle();
}

void EventController::Send(const Report& inReport)
{
    const auto answered = [this, rewards = inReport.rewards](bool inIsSuccess) {
        --_unanswered;
        if (inIsSuccess)
            for (const EventReward& reward : rewards)
                _latestRewards[reward.targetEvent->condition_type].push_back(reward);
        ChangedHandler();
    };
    ++_unanswered;
    Server::batch(inReport.calls).Send({this, answered});
}

// ---- Which events run

void EventController::UpdateManualy()
{
    CheckExpire();
    _enabledEvents.clear();
    for (const Events* event : Events::GetEnabledEvents())
        if (std::ranges::count(Model().event_campaign_list, event->campaign,
                               &ServerDatas::EventCampaign::campaign) > 0)
            _enabledEvents.push_back(event->id);
    _enabledEventGifts.clear();
    for (const EventGifts* gift : EventGifts::GetEnabledEvents())
        _enabledEventGifts.push_back(gift->code);
}

void EventController::CheckExpire()
{
    for (const Events* event : EnabledEvents())
        if (event->isExpired()) {
            std::erase(_enabledEvents, event->id);
            ExpiredEventHandler(event->campaign, event->id);
        }
}

std::vector<const Events*> EventController::EnabledEvents() const
{
    return RowsOf(_enabledEvents, Events::GetById);
}

std::vector<const EventGifts*> EventController::EnabledEventGifts() const
{
    return RowsOf(_enabledEventGifts, EventGifts::GetByCode);
}

std::vector<const Events*> EventController::GetEventsByConditionType(EEventCondition inType) const
{
    auto events = EnabledEvents();
    std::erase_if(events, [=](const Events* inEvent) {
        return !IsValid(inType) || inEvent->condition_type != int(inType);
    });
    return events;
}

const Events* EventController::FirstEvent(EEventCondition inType) const
{
    const auto events = GetEventsByConditionType(inType);
    return events.empty() ? nullptr : events.front();
}

std::vector<std::string> EventController::GetCampaignsByConditionType(EEventCondition inType) const
{
    std::vector<std::string> campaigns;
    for (const Events* event : inType == ALL ? EnabledEvents() : GetEventsByConditionType(inType))
        campaigns.push_back(event->campaign);
    return campaigns;
}

const Events* EventController::GetEventByCampaign(std::string_view inCampaign) const
{
    return FirstOf(EnabledEvents(), [=](auto* inEvent) { return inEvent->campaign == inCampaign; });
}

const Events* EventController::GetEventById(int inId) const
{
    return FirstOf(EnabledEvents(), [=](auto* inEvent) { return inEvent->id == inId; });
}

std::vector<const EventGifts*> EventController::GetEventGiftByCampaign(std::string_view inCampaign) const
{
    auto gifts = EnabledEventGifts();
    std::erase_if(gifts, [=](auto* inGift) { return inGift->campaign != inCampaign; });
    return gifts;
}

const EventGifts* EventController::GetEventGiftByCode(std::string_view inCode) const
{
    return FirstOf(EnabledEventGifts(), [=](auto* inGift) { return inGift->code == inCode; });
}

// ---- The player's part

void EventController::RequestEssentialServerModel(Batch& ioBatch) const
{
    const auto campaigns = GetCampaignsByConditionType(ALL);
    ioBatch.push_back(Server::event_campaign());
    if (campaigns.empty())
        return;
    ioBatch.push_back(Server::event_user_event(campaigns));
    ioBatch.push_back(Server::eventgift_stat(Text::Join(campaigns, ",")));
}

EventProgress* EventController::GetProgressData(EEventCondition inType,
                                                std::optional<std::string_view> inCampaign) const
{
    const Events* event = FirstOf(GetEventsByConditionType(inType), [=](auto* inEvent) {
        return !inCampaign || inEvent->campaign == *inCampaign;
    });
    return event ? event->GetProgress() : nullptr;
}

int EventController::GetProgressDataAsInt(EEventCondition inType,
                                          std::optional<std::string_view> inCampaign) const
{
    return IntValue(GetProgressDataAsString(inType, inCampaign).value_or(""));
}

std::optional<std::string>
EventController::GetProgressDataAsString(EEventCondition inType,
                                         std::optional<std::string_view> inCampaign) const
{
    const EventProgress* progress = GetProgressData(inType, inCampaign);
    return progress ? std::optional(progress->data) : std::nullopt;
}

int EventController::GetLotteryCount() const
{
    const auto tickets = Model().GetMessagesByType(EMessageType::MSG_EVENT_GIFT_TICKET);
    return tickets ? int(tickets->size()) : 0;
}

std::vector<EventController::EventReward>
EventController::GetRewardsByConditionType(EEventCondition inType) const
{
    std::vector<EventReward> found;
    for (const auto& [type, rewards] : _latestRewards)
        if (inType == ALL || type == int(inType))
            found.insert(found.end(), rewards.begin(), rewards.end());
    return found;
}

void EventController::ForgetReward(int inConditionType)
{
    if (auto* rewards = _latestRewards.Find(inConditionType); rewards && !rewards->empty())
        rewards->erase(rewards->begin());
}

void EventController::ClearRewards(std::optional<std::span<const EEventCondition>> inTypes)
{
    if (!inTypes)
        return _latestRewards.clear();
    for (const EEventCondition type : *inTypes)
        _latestRewards.Remove(int(type));
}

void EventController::BoughtOnePlusOneItem(const std::string& inMarketItemId) const
{
    if (const Events* event = FirstOf(GetEventsByConditionType(INAPPITEM_ONE_PLUS_ONE), [&](auto* inEvent) {
            return inEvent->condition_val == inMarketItemId;
        }))
        Server::event_update(event->campaign, "").Send();
}

void EventController::UseWaffles(RaffleCallback inOnCompleteHandler, int inTodayRewardCnt)
{
    _trade.Make(inTodayRewardCnt,
                {this, [=](bool inIsSuccess) { TellRaffle(inOnCompleteHandler, inIsSuccess); }});
}

void EventController::AcceptEventGift(RaffleCallback inOnCompleteHandler,
                                      const ServerDatas::Message& inMessage) const
{
    Server::eventgift_raffle(inMessage.id, MrvBuildSettings::CLIENT_VERSION())
        .Send({this, [=](bool inIsSuccess) { TellRaffle(inOnCompleteHandler, inIsSuccess); }});
}

void EventController::UpdateShippingInfo(Callback<bool> inOnCompleteHandler, const std::string& inGiftCode,
                                         const std::string& inJsonShippingInfo,
                                         const std::string& inMsgId) const
{
    Batch batch;
    const auto ship = [&](int64_t inId, const std::string& inCode, const std::string& inCampaign) {
        batch.push_back(Server::eventgift_update(inId, inCode, inCampaign, inJsonShippingInfo));
        batch.push_back(Server::eventgift_user_gift(inCampaign));
    };
    if (!inMsgId.empty())
        batch.push_back(Server::message_accept(std::vector{inMsgId}));
    // He may have won the same thing before: the letter knows which of them it brings.
    if (const auto* message = Model().message_set.Find(inMsgId))
        ship(message->user_event_gift_id, message->gift_code, message->campaign);
    else if (const auto* gift = Model().GetUserEventGift(inGiftCode))
        ship(ExtensionMethod::LongValue(gift->id), gift->gift_code, gift->campaign);
    Server::batch(batch).Send(inOnCompleteHandler);
}

void EventController::SaveToFile() const
{
    StorageAlert::Check(FileIOExtension::SaveAsFile(_storage, FilePath(), FileName()));
}

void EventController::LoadFromFile()
{
    _storage = FileIOExtension::LoadFromFile<ValueStore>(FilePath(), FileName()).value_or(ValueStore());
}

// ---- A reward

EventController::EventReward::EventReward(const Events* inEvent, const std::string& inItem)
    : targetEvent(inEvent)
{
    if (inItem == EVENT_GIFTS) {
        isEventGiftReward = true;
        rewardType = OFFLINE_GOODS;
        rewardQuantity = 1;
    } else if (std::ranges::count(inItem, ':') == 2) {
        itemData = ItemIdsData(inItem);
        rewardType = int(itemData.item_type);
        rewardSubType = itemData.item_subId;
        rewardQuantity = itemData.item_count;
    } else if (!ExtensionMethod::IsNullOrEmpty(inItem))
        rewardType = UNKNOWN;
}

bool EventController::EventReward::isLottery() const
{
    return targetEvent && targetEvent->msg_type == EEventMessageType::GIFT_TICKET;
}

std::vector<ServerDatas::Message> EventController::EventReward::GetRewardMessages() const
{
    const auto mail = targetEvent ? Model().GetMessagesByCampaign(targetEvent->campaign) : std::nullopt;
    return mail.value_or(std::vector<ServerDatas::Message>());
}
