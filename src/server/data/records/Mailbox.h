#pragma once
#include "server/data/records/ServerRecord.h"

enum class EMessageType {
    NONE = 0,
    HEART_SEND = 1,
    HEART_REQUEST = 2,
    EVENT_WIN = 6,
    GIFT_SEND = 8,
    DETAIL_TEXT_MSG = 18,
    EVENT_DEFAULT_REWARD = 51,
    ATTEND_REWARD = 52,
    LOGIN_REWARD = 56,
    FIRST_GIFT_REWARD = 57,
    INVITE_REWARD = 58,
    INVITE_CAMPAIN_REWARD = 59,
    AWAKE_COMPLETE_REWARD = 60,
    XPROMOTION_COMPLETE_REWARD = 61,
    PUSH_AGREE = 71,
    MSG_EVENT_TICKET = 1001,
    MSG_EVENT_PRIZES_INFO = 1002,
    MSG_EVENT_PRIZES = 1003,
    MSG_EVENT_GIFT_TICKET = 1501,
    MSG_EVENT_GIFT_PRIZES_INFO = 1502,
    MSG_EVENT_GIFT_PRIZES = 1503,
    MSG_EVENT_GIFT_EMOTICON = 1504,
};

/// Those that belong to a live event.
namespace EEventMessageType {
constexpr int UNKNOWN = 0, TICKET = 1001, PRIZES_INFO = 1002, PRIZES = 1003;
constexpr int GIFT_TICKET = 1501, GIFT_PRIZES_INFO = 1502, GIFT_PRIZES = 1503, GIFT_KAKAO_EMOTICON = 1504;

constexpr bool IsValid(int inMessageType)
{
    return (inMessageType >= TICKET && inMessageType <= PRIZES) ||
           (inMessageType >= GIFT_TICKET && inMessageType <= GIFT_KAKAO_EMOTICON);
}
} // namespace EEventMessageType

/// What a reward's picture shows.
enum ERewardType { UNKNOWN = -1, COIN, HEART, BURRITO, GIFT_BOX_01, GIFT_BOX_02, GIFT_BOX_03 };

/// "0:0:100": kind, item and count. All 0 for a text of another form.
struct ItemReward {
    explicit ItemReward(std::string_view inText);

    ERewardType rewardType = COIN;
    int rewardSubType = 0, rewardQuantity = 0;
};

namespace ServerStatics {
struct EventGifts;
}

namespace ServerDatas {
/// A message in the player's mailbox.
struct Message : ServerRecord {
    /// `sender` is a user id, "" for the game itself; `tm` is in milliseconds since 1970.
    std::string id, sender, tm;
    int m_type = 0;

    /// "event_gifts" for the prize `gift_code`, else the reward as a text for `ItemIdsData`.
    std::string item_ids;
    /// Keys of texts that are shown in place of those of the message's type.
    std::string title, msg_text, body;
    std::string campaign, gift_code;
    /// The player's prize at the server.
    int user_event_gift_id = 0;
    std::string data;
    /// Neither read from the server nor sent to it.
    std::string type, times, event_id, sender_name, url, agreement, payment_id, xpromo_id, cnt;

    EMessageType GetMessageType() const { return EMessageType(m_type); }
    bool isEventType() const { return EEventMessageType::IsValid(m_type); }
    bool isEventGiftReward() const { return item_ids == "event_gifts"; }

    /// Its only reward.
    ItemReward GetReward() const { return ItemReward(item_ids); }
    /// The prize that it brings; nullptr for none.
    const ServerStatics::EventGifts* targetEventGift() const;

    void Fields(FieldList& f) override
    {
        f("id", id)("sender", sender)("tm", tm)("m_type", m_type).OnlyRead();
        f("item_ids", item_ids)("title", title)("msg_text", msg_text)("body", body)("campaign", campaign);
        f("gift_code", gift_code)("user_event_gift_id", user_event_gift_id)("data", data);
    }
};

struct MessageStat : ServerRecord {
    int total_cnt = 0, unread_cnt = 0;

    void SetTotalCount(int inCount) { total_cnt = inCount; }

    void Fields(FieldList& f) override { f("total_cnt", total_cnt)("unread_cnt", unread_cnt); }
};
} // namespace ServerDatas
