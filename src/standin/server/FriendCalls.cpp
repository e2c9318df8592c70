#include "base/Text.h"
#include "server/client/request/ServerWire.h"
#include "standin/messenger/Bots.h"
#include "standin/messenger/Messenger.h"
#include "standin/server/Mailbox.h"

using enum EMessageType;

namespace {
constexpr const char* FRIENDS = "friend_set";

// ---- Who is a friend

std::optional<Messenger::Member> FriendAt(const PlayerCall& inCall, std::string_view inPlatformId)
{
    return Messenger(inCall.player.File())
        .FriendOf(inCall.player.Read("user_info")["platform_id"].Text(), inPlatformId);
}

// Until a former guest has logged in at a device of his own, only his user id guards him: so nobody hears it
// before.
std::string UserIdOf(const PlayerCall& inCall, std::string_view inPlatformId)
{
    const Json info = inCall.player.Of(inCall.player.PlayerWith(inPlatformId)).Read("user_info");
    return info["device_id"].Text() == ServerWire::GUEST_DEVICE_ID ? "" : info["id"].Text();
}

bool TakesMessages(const PlayerCall& inCall, const Messenger::Member& inFriend)
{
    const PlayerRecords his = inCall.player.Of(inCall.player.PlayerWith(inFriend.accountId));
    return inFriend.allowsMessages && his.Read("user_data")["msg_blocked"].Text() != "1";
}

// ---- What is sent once an interval

struct Sending {
    /// The friend's time of the last one, and the setting of the minutes between two.
    const char *stamp, *interval;
};
constexpr Sending HEART = {"heart_snd_tm", "heart_send_interval"},
                  REQUEST = {"heart_rqt_tm", "heart_request_interval"},
                  INVITATION = {"invite_snd_tm", "invite_friend_interval"};
/// The server's own records of these times: the player can change those in his friends' records, and forget a
/// friend.
constexpr const char* SENT = "sent_set";

bool TakeTurn(const PlayerCall& inCall, const Sending& inWhat, const std::string& inPlatformId)
{
    Json sent = inCall.player.Read(SENT, inPlatformId);
    if (inCall.now - sent[inWhat.stamp].Double() <= inCall.tables.Setting(inWhat.interval) * 60'000)
        return false;
    inCall.player.Of(inCall.player.Player()).Write(sent.Set(inWhat.stamp, inCall.now), SENT, inPlatformId);
    return true;
}

ServerDatas::Message MessageFrom(const std::string& inSender, EMessageType inType)
{
    ServerDatas::Message message;
    message.sender = inSender;
    message.m_type = int(inType);
    return message;
}

// ---- The list

// Three make-believe friends have written when the player first sees his friends.
void Greet(const PlayerCall& inCall)
{
    constexpr EMessageType GREETINGS[] = {HEART_SEND, HEART_SEND, HEART_REQUEST};
    const auto isListed = [&](const Bot& inBot) {
        return inCall.player.Read(FRIENDS, inBot.platformId).IsObject();
    };
    if (inCall.player.Read("greeted").IsObject() || !std::all_of(BOTS, BOTS + std::size(GREETINGS), isListed))
        return;
    inCall.player.Of(inCall.player.Player()).Write(Json().Set("tm", inCall.now), "greeted");
    for (size_t i = 0; i < std::size(GREETINGS); ++i)
        Mailbox(inCall).Deliver(MessageFrom(UserIdOf(inCall, BOTS[i].platformId), GREETINGS[i]));
}

void UpdateList(const PlayerCall& inCall)
{
    for (const std::string& id : inCall.Ids("friend_removed"))
        inCall.player.Remove(FRIENDS, id);
    Json due = inCall.args["result_type"].Text() == "all" ? inCall.player.ReadAll(FRIENDS) : Json::Object();
    for (const std::string& id : inCall.Ids("friend_added"))
        due.Set(id, inCall.player.Read(FRIENDS, id));

    inCall.player.answer.Set(FRIENDS, Json::Object());
    for (auto [id, record] : due.Members())
        if (const auto who = FriendAt(inCall, id)) {
            record.Set("platform_id", id)
                .Set("player_id", who->playerId)
                .Set("user_id", UserIdOf(inCall, id));
            record.At("user_data").Set("msg_blocked", int(!TakesMessages(inCall, *who)));
            inCall.player.Write(record, FRIENDS, id);
        }
    Greet(inCall);
}

// No time is set back before the server's own: the game would offer to send something that the server then
// doesn't deliver.
void UpdateAttributes(const PlayerCall& inCall)
{
    const Json changes = inCall.Object(FRIENDS);
    for (const auto& [id, change] : changes.Members()) {
        Json record = inCall.player.Read(FRIENDS, id);
        if (record.IsNothing())
            continue;
        const Json sent = inCall.player.Read(SENT, id);
        for (const auto& [stamp, interval] : {HEART, REQUEST, INVITATION})
            if (change.Has(stamp))
                record.Set(stamp, std::max(change[stamp].Long(), sent[stamp].Long()));
        if (change.Has("closeness_pt"))
            record.Set("closeness_pt", change["closeness_pt"].Int());
        if (change["user_data"].Has("msg_blocked"))
            record.At("user_data").Set("msg_blocked", change["user_data"]["msg_blocked"].Int());
        inCall.player.Write(record, FRIENDS, id);
    }
}

void TellStages(const PlayerCall& inCall)
{
    Json stages = Json::Object();
    const Json friends = inCall.player.ReadAll(FRIENDS);
    for (const auto& [id, record] : friends.Members())
        if (const Json info = inCall.player.Of(record["user_id"].Text()).Read("stage_info");
            info.IsObject()) {
            Json& stage = stages.At(id).Set("user_id", record["user_id"]);
            stage.Set("current_stage", info["current_stage"]).Set("current_episode", info["current_episode"]);
        }
    inCall.player.answer.Set("friend_stage_set", std::move(stages));
}

// ---- Invitations

constexpr const char* CLAIMED = "invite_reward_id_list";

void Invite(const PlayerCall& inCall)
{
    Json data = inCall.player.Read("user_data");
    for (const std::string& id : inCall.Ids("friend_platform_id_list"))
        if (FriendAt(inCall, id) && inCall.player.PlayerWith(id).empty() && TakeTurn(inCall, INVITATION, id))
            data.Set("invite_count", Sum(data["invite_count"].Int(), 1));
    inCall.player.Write(data, "user_data");
}

void RewardInvitations(const PlayerCall& inCall)
{
    const int step = inCall.args["invite_reward_id"].Int(),
              claimed = int(inCall.player.ReadAll(CLAIMED).Count());
    const Json& row = inCall.tables.Row("invite_reward", std::to_string(step));
    int needed = 0;
    for (const Json& each : inCall.tables.Rows("invite_reward").Items())
        needed += each["id"].Int() <= step ? each["invite_count"].Int() : 0;
    if (row.IsNothing() || step > claimed + 1 ||
        inCall.player.Read("user_data")["invite_count"].Int() < needed)
        throw Refusal{ERefusal::NOT_ALLOWED, "this reward for invitations is not due"};
    if (step > claimed) {
        inCall.Give(row["item_ids"].Text());
        inCall.player.Write(Json().Set("id", step), CLAIMED, row["id"].Text());
    }
    // Also for a game that missed the answer.
    inCall.player.Tell("user_attr");
    inCall.player.TellAll("item_set");
    inCall.player.TellList(CLAIMED);
}

// ---- Messages

// A make-believe friend answers at once, with a message that is dated ahead.
void SendMessages(const PlayerCall& inCall)
{
    const std::string sender = UserIdOf(inCall, inCall.player.Read("user_info")["platform_id"].Text());
    const auto type = EMessageType(inCall.args["m_type"].Int());
    if (type != HEART_SEND && type != HEART_REQUEST)
        throw Refusal{ERefusal::NOT_ALLOWED, "players send only hearts and requests"};
    for (const std::string& receiver : inCall.Ids("receiver_id")) {
        const std::string id = inCall.player.Of(receiver).Read("user_info")["platform_id"].Text();
        const auto who = FriendAt(inCall, id);
        if (who && sender.empty())
            throw Refusal{ERefusal::UNKNOWN_PLAYER, "a former guest has to log in first"};
        if (!who || !TakesMessages(inCall, *who) ||
            !TakeTurn(inCall, type == HEART_SEND ? HEART : REQUEST, id))
            continue;
        if (!FindBot(id)) {
            Mailbox(inCall, receiver).Deliver(MessageFrom(sender, type));
            continue;
        }
        const bool asksBack = type == HEART_SEND && inCall.chance.Below(2) == 1;
        Mailbox(inCall).Deliver(MessageFrom(receiver, asksBack ? HEART_REQUEST : HEART_SEND),
                                double(20 + inCall.chance.Below(41)));
    }
}

void ListMessages(const PlayerCall& inCall)
{
    Mailbox mailbox(inCall);
    inCall.player.answer.Set("message_set", mailbox.List());
    if (inCall.args["reset_stat"].Bool())
        mailbox.MarkAsRead();
    // For a game that has missed what an earlier message brought.
    inCall.player.Tell("user_attr");
    mailbox.TellCounts();
}

void AcceptMessages(const PlayerCall& inCall)
{
    Mailbox mailbox(inCall);
    for (const std::string& id : inCall.Ids("msg_id"))
        if (const auto message = mailbox.Take(id)) {
            const EMessageType type = message->GetMessageType();
            if (type != HEART_REQUEST)
                inCall.Give(type == HEART_SEND || type == INVITE_REWARD ? "5:0:1" : message->item_ids);
        }
    inCall.player.Tell("user_attr");
    mailbox.TellCounts();
}

void DeleteMessage(const PlayerCall& inCall)
{
    Mailbox mailbox(inCall);
    mailbox.Take(inCall.args["msg_id"].Text());
    mailbox.TellCounts();
}

void BlockMessages(const PlayerCall& inCall)
{
    Json data = inCall.player.Read("user_data");
    inCall.player.Write(data.Set("msg_blocked", int(inCall.args["msg_blocked"].Bool())), "user_data");
}

constexpr PlayerCallRow ROWS[] = {
    {"friend/list/update", UpdateList},
    {"friend/attr/update", UpdateAttributes},
    {"stage/friend/stage", TellStages},
    {"friend/invite", Invite},
    {"userdata", [](const PlayerCall& inCall) { inCall.player.Tell("user_data"); }},
    {"reward/invite/campaign/status", [](const PlayerCall& inCall) { inCall.player.TellList(CLAIMED); }},
    {"reward/invite/campaign", RewardInvitations},
    {"message/stat", [](const PlayerCall& inCall) { Mailbox(inCall).TellCounts(); }},
    {"message/list", ListMessages},
    {"message/send", SendMessages},
    {"message/accept", AcceptMessages},
    {"message/delete", DeleteMessage},
    {"register/msg/block", BlockMessages},
};
} // namespace

constinit const std::span<const PlayerCallRow> FRIEND_CALLS = ROWS;
