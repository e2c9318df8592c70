#pragma once
#include "base/Event.h"
#include "events/WaffleTrade.h"
#include "foundation/helpers/ItemIdsData.h"
#include "foundation/lifetimes/BaseController.h"
#include "server/data/rows/Events.h"
#include "storage/ValueStore.h"

/// Campaigns that the game knows by name.
namespace EEventCampaign {
constexpr const char *LAUNCH = "launch", *STAGE_CLEAR_1ST = "stage_clear_1st",
                     *STAGE_CLEAR_2ND = "stage_clear_2nd", *STAGE_CLEAR_3RD = "stage_clear_3rd";
}

/// The live events of this player: which run, how far he is in them, and what they have given him that he
/// hasn't read of yet. It lives in the registry of controllers.
class EventController : public BaseController, public IFocusUpdatable, public IGamePlay {
public:
    using EEventCondition = ServerStatics::EEventCondition;
    using Events = ServerStatics::Events;
    using EventGifts = ServerStatics::EventGifts;
    using Batch = std::vector<ServerCall>;
    /// Whether the server agreed, and what was drawn; nullptr for nothing.
    using RaffleCallback = Callback<bool, const ServerDatas::UserEventRaffleResult*>;

    /// For the queries that take it: the events of every condition.
    static constexpr auto ALL = EEventCondition(-1);

    /// One thing that an event has given.
    struct EventReward {
        enum Type { UNKNOWN = -1, CASH = 1, COINS, ITEM, ANIMAL_FRIEND, HEART, OFFLINE_GOODS = 1001 };
        static constexpr const char *EVENT_GIFTS = "event_gifts", *NONE = "NONE";

        EventReward(const Events* inEvent, const std::string& inItem);
        /// It is a ticket, still to be drawn in the mailbox.
        bool isLottery() const;
        std::vector<ServerDatas::Message> GetRewardMessages() const;

        const Events* targetEvent;
        /// A `Type`, or 0 for nothing.
        int rewardType = 0, rewardSubType = 0, rewardQuantity = 0;
        bool isEventGiftReward = false;
        ItemIdsData itemData;
    };

    /// The controller of the registry. Where the registry has none, as in a developer's scene, one without
    /// events.
    static EventController& Current();

    // ---- Which events run. Lists are empty, and single things nullptr, where there is none

    /// Selects the running events and gifts anew.
    void UpdateManualy();
    void CheckExpire();
    std::vector<const Events*> GetEventsByConditionType(EEventCondition inType) const;
    const Events* FirstEvent(EEventCondition inType) const;
    bool IsAvailable(EEventCondition inType) const { return FirstEvent(inType); }
    /// Also for `ALL`.
    std::vector<std::string> GetCampaignsByConditionType(EEventCondition inType) const;
    const Events* GetEventByCampaign(std::string_view inCampaign) const;
    const Events* GetEventById(int inId) const;
    bool IsActivated(std::string_view inCampaign) const { return GetEventByCampaign(inCampaign); }
    std::vector<const EventGifts*> GetEventGiftByCampaign(std::string_view inCampaign) const;
    const EventGifts* GetEventGiftByCode(std::string_view inCode) const;

    /// Raised for each event that has ended, with its campaign and id.
    Event<const std::string&, int> ExpiredEventHandler;
    /// Raised when the server has answered, with yes or no, what the rules asked of it, or how a trade in
    /// doubt has ended.
    Event<> ChangedHandler;

    // ---- The player's part. Without a campaign the first event of the type is meant

    /// Adds the calls that read the player's part to a batch.
    void RequestEssentialServerModel(Batch& ioBatch) const;
    ServerDatas::EventProgress* GetProgressData(EEventCondition inType,
                                                std::optional<std::string_view> inCampaign = {}) const;
    int GetProgressDataAsInt(EEventCondition inType, std::optional<std::string_view> inCampaign = {}) const;
    std::optional<std::string> GetProgressDataAsString(EEventCondition inType,
                                                       std::optional<std::string_view> inCampaign = {}) const;
    /// How many tickets lie in the player's mailbox.
    int GetLotteryCount() const;

    /// What the server has given and the player hasn't read of yet. Also for `ALL`.
    std::vector<EventReward> GetRewardsByConditionType(EEventCondition inType) const;
    /// Forgets the oldest reward of this condition: the player has read of it. Others may have come
    /// meanwhile.
    void ForgetReward(int inConditionType);
    /// Forgets all rewards of these conditions; without inTypes those of every condition.
    void ClearRewards(std::optional<std::span<const EEventCondition>> inTypes = {});
    /// The server has yet to answer, and may give more rewards.
    bool IsWaitingForRewards() const { return _unanswered > 0; }

    void BoughtOnePlusOneItem(const std::string& inMarketItemId) const;
    /// Trades what was collected for gifts: see `WaffleTrade`.
    void UseWaffles(RaffleCallback inOnCompleteHandler, int inTodayRewardCnt);
    /// Draws the ticket of a message.
    void AcceptEventGift(RaffleCallback inOnCompleteHandler, const ServerDatas::Message& inMessage) const;
    /// Says where a real prize is to go, and accepts its message unless inMsgId is "".
    void UpdateShippingInfo(Callback<bool> inOnCompleteHandler, const std::string& inGiftCode,
                            const std::string& inJsonShippingInfo, const std::string& inMsgId) const;

    void SaveToFile() const;
    void LoadFromFile();

    // ---- What the registry tells

    void InitializeController() override;
    void FinalizeController() override;
    void OnEnterLobby() override;
    void OnLeaveLobby() override {}
    void OnEnterFocus(float inElapsedTime) override;
    void OnLeaveFocus() override {}
    void OnStartGame() override {}
    void OnFailedGame() override {}
    void OnClearedGame() override;

private:
    /// What the rules ask of the server at one time, and what the player has once it agrees.
    struct Report;
    void UpdateUnconditionalRewardEvent(Report& ioReport) const;
    void UpdateTargetStageClearEvent(Report& ioReport) const;
    void UpdateStageClearEvent(Report& ioReport) const;
    void UpdateCollectWafflesEvent(Report& ioReport);
    void Send(const Report& inReport);

    std::vector<const Events*> EnabledEvents() const;
    std::vector<const EventGifts*> EnabledEventGifts() const;

    /// Ids and codes in place of rows: the title brings new tables while this controller is still there.
    std::vector<int> _enabledEvents;
    std::vector<std::string> _enabledEventGifts;
    /// By the condition of their event.
    OrderedMap<int, std::vector<EventReward>> _latestRewards;
    int _unanswered = 0;
    WaffleTrade _trade;
    ValueStore _storage;
    bool _firsttimeEnteredLobby = true;
};
