#pragma once
#include "server/data/records/Mailbox.h"

/// A message as the player reads it.
struct MessageInfo {
    explicit MessageInfo(const ServerDatas::Message& inMessage);

    /// What claiming it gives.
    int GetHeartCount() const;
    bool HasHeartReward() const { return GetHeartCount() > 0; }
    bool HasHeartInfiniteReward() const;

    /// With their gaps filled.
    std::string Title() const;
    std::string Content() const;
    /// "19h left"; "" for one that stays.
    std::string RemainTime() const;

    std::string id, sender_id, sender_name;
    /// Milliseconds since 1970.
    double tm;
    /// `body` is the long text of a letter.
    std::string messageTitle, messageText, body;
    /// "" for none.
    std::string reward_item_ids;
    EMessageType msgType;
    /// It is claimed, and its row says so until the list is built again.
    bool accepted = false;
    std::string gift_code, campaign;
    /// The key of its button's text.
    std::string btn;
    /// The days that it stays; 0 for ever.
    int expiry_date = 0;

private:
    void TakeEventTexts();
};
