#include "standin/server/Mailbox.h"
#include "base/Log.h"
#include "base/Text.h"

using ServerDatas::Message;

namespace {
constexpr const char* MESSAGES = "message_set";

bool IsFromFriend(const Message& inMessage)
{
    const EMessageType type = inMessage.GetMessageType();
    return type == EMessageType::HEART_SEND || type == EMessageType::HEART_REQUEST;
}
} // namespace

void Mailbox::Deliver(Message inMessage, double inSecondsAhead)
{
    if (IsFromFriend(inMessage) && List().Count() >= FULL)
        return Log::Warning(Text::Format("Game server: the mailbox of {0} is full", _records.Player()));
    const int64_t number = _records.Read("mailbox")["last_id"].Long() + 1;
    _records.Write(Json().Set("last_id", number), "mailbox");
    inMessage.id = std::to_string(number);
    inMessage.tm = Text::FromNumber(_call.now + inSecondsAhead * 1000);
    _records.Keep(inMessage, MESSAGES, inMessage.id);
}

std::optional<Message> Mailbox::Take(const std::string& inId)
{
    const Json kept = _records.Read(MESSAGES, inId);
    if (kept.IsNothing() || kept["tm"].Double() > _call.now || HasExpired(kept))
        return std::nullopt;
    _records.Remove(MESSAGES, inId);
    return FromJson<Message>(kept);
}

Json Mailbox::List()
{
    Json::MemberList all = _records.ReadAll(MESSAGES).Members();
    std::ranges::sort(all, {}, [](const Json::Member& inEach) {
        return std::pair(inEach.value["tm"].Double(), inEach.value["id"].Long());
    });
    Json list = Json::Object();
    for (const auto& [id, message] : all)
        if (HasExpired(message))
            _records.Remove(MESSAGES, id);
        else if (message["tm"].Double() <= _call.now)
            list.Set(id, message);
    return list;
}

// A mailbox that has no room left for the marks can be read all the same. Its messages then stay unread.
void Mailbox::MarkAsRead()
{
    const Json list = List();
    try {
        for (const auto& [id, message] : list.Members())
            if (!message.Has("read"))
                _records.Write(Json(message).Set("read", true), MESSAGES, id);
    } catch (const Refusal&) {
    }
}

void Mailbox::TellCounts()
{
    const Json list = List();
    ServerDatas::MessageStat counts;
    counts.total_cnt = int(list.Count());
    counts.unread_cnt =
        int(std::ranges::count_if(list.Members(), [](auto& inEach) { return !inEach.value.Has("read"); }));
    _call.player.answer.Set("message_stat", ToJson(counts));
}

bool Mailbox::HasExpired(const Json& inMessage) const
{
    const double days = _call.tables.Row("message", inMessage["m_type"].Text())["expiry_date"].Double();
    return days > 0 && _call.now >= inMessage["tm"].Double() + days * 86'400'000;
}
