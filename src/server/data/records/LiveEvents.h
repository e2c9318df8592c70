#pragma once
#include "server/data/records/ServerRecord.h"

namespace ServerStatics {
struct Events;
}

/// The player's part in live events.
namespace ServerDatas {
/// A campaign that runs for him.
struct EventCampaign : ServerRecord {
    std::string campaign;

    void Fields(FieldList& f) override { f("campaign", campaign); }
};

struct EventCampaignStat : ServerRecord {
    std::string id, campaign, amount, user_cnt;

    void Fields(FieldList& f) override
    {
        f("id", id)("campaign", campaign)("amount", amount)("user_cnt", user_cnt);
    }
};

struct EventGiftCoupon : ServerRecord {
    std::string id, status, user_id, coupon, created, updated;

    void Fields(FieldList& f) override
    {
        f("id", id)("status", status)("user_id", user_id)("coupon", coupon)("created", created);
        f("updated", updated);
    }
};

struct EventGiftStat : ServerRecord {
    std::string code, campaign, budget, amount, user_cnt, created;

    void Fields(FieldList& f) override
    {
        f("code", code)("campaign", campaign)("budget", budget)("amount", amount)("user_cnt", user_cnt);
        f("created", created);
    }
};

/// How far he is in one campaign.
struct EventProgress : ServerRecord {
    /// `data` is the count so far, "" before the first.
    std::string user_id, campaign, state, data, updated;

    void SetData(std::string_view inData) { data = inData; }
    int GetDataAsInt() const { return Text::ToInt(data).value_or(0); }
    /// nullptr when the server's table lacks it.
    const ServerStatics::Events* targetEvent() const;
    /// nullptr when he has none.
    static EventProgress* GetByCampaign(std::string_view inCampaign);

    void Fields(FieldList& f) override
    {
        f("user_id", user_id)("campaign", campaign)("state", state)("data", data)("updated", updated);
    }
};

struct UserEvent : ServerRecord {
    std::string user_id, campaign, created;

    void Fields(FieldList& f) override { f("user_id", user_id)("campaign", campaign)("created", created); }
};

/// A prize that was delivered to him.
struct UserEventGift : ServerRecord {
    std::string id, user_id, gift_code, campaign, amount, created, updated;

    void Fields(FieldList& f) override
    {
        f("id", id)("user_id", user_id)("gift_code", gift_code)("campaign", campaign)("amount", amount);
        f("created", created)("updated", updated);
    }
};

/// What he drew: `code` names the prize.
struct UserEventRaffleResult : ServerRecord {
    std::string code, item_ids;

    void Fields(FieldList& f) override { f("code", code)("item_ids", item_ids); }
};
} // namespace ServerDatas
