#pragma once
#include "base/DateTime.h"
#include "server/data/records/LiveEvents.h"
#include "server/data/records/Mailbox.h"
#include "server/data/rows/StaticRow.h"

/// Live events. Their times are the server's local ones, if nothing else is said; an event whose times can't
/// be read isn't live.
namespace ServerStatics {
/// What an event is about.
enum class EEventCondition {
    INAPPITEM_ONE_PLUS_ONE = 101,
    INAPP_CASH_BONUS = 102,
    CLEAR_N_STAGE = 701,
    CLEAR_STAGES = 702,
    COLLECT_WAFFLES = 703,
    UNKNOWN_704,
    UNKNOWN_705,
    UNKNOWN_706,
    UNKNOWN_707,
    UNKNOWN_708,
    UNKNOWN_709,
    UNKNOWN_710,
    UNCONDITIONAL_REWARD = 712,
};
/// Whether the game has a rule for it.
bool IsValid(EEventCondition inCondition);

struct Events : StaticRow {
    int id = 0;
    /// Ties it to prizes, messages and the player's progress.
    std::string campaign;
    int enabled = 0;
    /// "google", "onestore" or "all".
    std::string market;
    /// An `EEventCondition`, and what it asks for.
    int condition_type = 0;
    std::string condition_val;
    /// The kind of message that brings the rewards.
    int msg_type = 0;
    /// In all of its texts "NONE" says that there is none.
    std::string reward_type_name, title, msg_name;
    int limit_per_day = 0;
    /// The rewards; "event_gifts" for the prizes of the campaign.
    std::string item_ids;
    int max_count = 0;
    /// It begins with `start`, and is to be seen until `ui_out`.
    std::string start, ui_out, end;
    std::string ver;
    int chk = 0;

    bool isEnabled() const { return enabled != 0; }
    /// In this store, for this version.
    bool isAllowed() const;
    /// Also true before its beginning.
    bool isExpired() const;
    bool hasTitle() const { return title != "NONE"; }
    bool hasRewards() const;
    bool isEventGiftReward() const { return item_ids == "event_gifts"; }
    /// "" when there is none.
    std::string GetTitle() const;
    std::string GetMessage() const;
    std::vector<ItemReward> GetItemRewards() const;
    /// Negative when it is over.
    TimeSpan GetLeftTime() const;
    ServerDatas::EventProgress* GetProgress() const;
    int GetConditionValueAsInt() const { return Text::ToInt(condition_val).value_or(0); }

    /// nullptr when there is none.
    static const Events* GetByCampaign(std::string_view inCampaign);
    static const Events* GetById(int inId);
    static std::vector<const Events*> GetEnabledEvents();
    /// The first that is about this; nullptr when there is none.
    static const Events* GetEnabledEvent(EEventCondition inCondition);

    void Fields(FieldList& f) override
    {
        f("id", id)("campaign", campaign)("enabled", enabled)("market", market);
        f("condition_type", condition_type)("condition_val", condition_val)("msg_type", msg_type);
        f("reward_type_name", reward_type_name)("title", title)("msg_name", msg_name);
        f("limit_per_day", limit_per_day)("item_ids", item_ids)("max_count", max_count)("start", start);
        f("ui_out", ui_out)("end", end)("ver", ver)("chk", chk);
    }

private:
    void DecodeToCustomData(const Json&) override;
};

/// A prize of a campaign.
struct EventGifts : StaticRow {
    std::string code, campaign;
    int enabled = 0;
    /// Whether the winner has to say where he lives.
    int private_info = 0;
    int type = 0;
    /// The kind of message that brings it; 0 for none.
    int msg_type = 0;
    /// Its place in the popup, 1 to 7; 0 for none.
    int ui_order = 0;
    std::string name, msg_name, reward_type_name, table;
    int weight = 0, decr_user_weight = 0, condition_val = 0, budget = 0, budget_per_day = 0;
    /// What is won. No value ("null") stands for a real thing, whose picture lies at the address in
    /// `extra_info`.
    std::string item_ids;
    /// In UTC; "" or "0" for never.
    std::string expire_at;
    std::string delevery_company, extra_info;

    bool isIncludedPrivateInfo() const { return private_info != 0; }
    bool isEnabled() const { return enabled != 0; }
    bool hasReward() const;
    std::string GetMessage() const;
    bool IsExpried() const;

    /// nullptr when there is none.
    static const EventGifts* GetByCode(std::string_view inCode);
    static const EventGifts* GetByCampaign(std::string_view inCampaign);
    static std::vector<const EventGifts*> GetEventGiftsListByCampaign(std::string_view inCampaign);
    static std::vector<const EventGifts*> GetEnabledEvents();

    void Fields(FieldList& f) override
    {
        f("code", code)("campaign", campaign)("enabled", enabled)("private_info", private_info)("type", type);
        f("msg_type", msg_type)("ui_order", ui_order)("name", name)("msg_name", msg_name);
        f("reward_type_name", reward_type_name)("table", table)("weight", weight);
        f("decr_user_weight", decr_user_weight)("condition_val", condition_val)("budget", budget);
        f("budget_per_day", budget_per_day)("item_ids", item_ids)("expire_at", expire_at);
        f("delevery_company", delevery_company)("extra_info", extra_info);
    }

private:
    void DecodeToCustomData(const Json&) override;
};

/// A place on a roulette.
struct RouletteReward : StaticRow {
    int id = 0;
    /// The roulette: the `subevent_id` of its event.
    int event_id = 0;
    int send_type = 0;
    std::string name;
    /// What is won here; a place with more than one item is the jackpot.
    std::string item_ids;
    std::string reward_count_range, icon;
    int rate = 0;

    void Fields(FieldList& f) override
    {
        f("id", id)("event_id", event_id)("send_type", send_type)("name", name)("item_ids", item_ids);
        f("reward_count_range", reward_count_range)("icon", icon)("rate", rate);
    }
};

/// A banner beside the world map.
struct WorldmapBanner : StaticRow {
    int id = 0;
    /// 1 for the second column.
    int side = 0;
    int order = 0;
    std::string spine_resource;

    static constexpr int GetBundleResourceVersion() { return 1; }

    void Fields(FieldList& f) override
    {
        f("id", id)("side", side)("order", order)("spine_resource", spine_resource);
    }
};
} // namespace ServerStatics
