#include "social/mailbox/MessageInfo.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/data/statics/Statics.h"
#include "social/friends/FriendManager.h"

using ExtensionMethod::IsNullOrEmpty, ProjectExtensions::Locale, Text::Replace;

namespace {
std::string WithLineBreaks(std::string_view inText)
{
    return Replace(inText, "\\n", "\n");
}
} // namespace

MessageInfo::MessageInfo(const ServerDatas::Message& inMessage)
    : id(inMessage.id), sender_id(inMessage.sender), tm(ExtensionMethod::DoubleValue(inMessage.tm)),
      reward_item_ids(IsNullOrEmpty(inMessage.item_ids) ? "" : inMessage.item_ids),
      msgType(inMessage.GetMessageType()), gift_code(inMessage.gift_code), campaign(inMessage.campaign)
{
    const ServerDatas::Friend* sender = FriendManager::GetFriendDataBy(sender_id);
    sender_name = sender ? ExtensionMethod::Short(sender->GetNickname(), 7) : Locale("UNKNOWN_USER_NAME");

    // The texts of its kind give way to those of its event, and these to its own.
    const auto* kind = Statics::Instance().message.Find(inMessage.m_type);
    messageText = kind ? Locale(kind->msg) : "...";
    messageTitle = kind ? Locale(kind->title) : "..." + std::to_string(inMessage.m_type);
    if (kind) {
        btn = kind->btn;
        expiry_date = kind->expiry_date;
    }
    if (inMessage.isEventType())
        TakeEventTexts();
    if (!IsNullOrEmpty(inMessage.msg_text))
        messageText = Locale(WithLineBreaks(inMessage.msg_text));
    if (!IsNullOrEmpty(inMessage.title))
        messageTitle = Locale(inMessage.title);
    if (!IsNullOrEmpty(inMessage.body))
        body = Locale(WithLineBreaks(inMessage.body));
    messageText = WithLineBreaks(Replace(messageText, "[sender_name]", sender_name));
}

void MessageInfo::TakeEventTexts()
{
    const auto* event = ServerStatics::Events::GetByCampaign(campaign);
    if (!event)
        return;
    if (!IsNullOrEmpty(event->GetTitle()))
        messageTitle = Locale(event->GetTitle());
    if (!IsNullOrEmpty(event->GetMessage()))
        messageText = Locale(event->GetMessage());
    if (const auto* gift = ServerStatics::EventGifts::GetByCode(gift_code);
        gift && event->isEventGiftReward() && !gift->GetMessage().empty())
        messageText = Locale(gift->GetMessage());
}

int MessageInfo::GetHeartCount() const
{
    if (msgType == EMessageType::HEART_SEND || msgType == EMessageType::INVITE_REWARD)
        return 1;
    int hearts = 0;
    for (const ItemIdsData& reward : ItemIdsData::ParseItemIDs(reward_item_ids))
        hearts += reward.item_type == EItemType::HEART ? reward.item_count : 0;
    return hearts;
}

bool MessageInfo::HasHeartInfiniteReward() const
{
    return std::ranges::any_of(ItemIdsData::ParseItemIDs(reward_item_ids),
                               &ItemIdsData::HasHeartInfiniteItem);
}

std::string MessageInfo::Title() const
{
    return Replace(messageTitle, "[friend_name]", sender_name);
}

// The gaps "[day]" and "[count]" stay empty: no message has a day or a count.
std::string MessageInfo::Content() const
{
    std::string text =
        Replace(Replace(Replace(messageText, "[friend_name]", sender_name), "[day]", ""), "[count]", "");
    if (!HasHeartReward() && reward_item_ids.empty())
        return text;
    const auto rewards = ItemIdsData::ParseItemIDs(reward_item_ids);
    text = Replace(text, "[value]", std::to_string(rewards[0].item_count));
    for (size_t i = 0; i < std::min<size_t>(rewards.size(), 2); ++i) {
        const std::string gap = i == 0 ? "[item" : "[item2";
        text = Replace(text, gap + "_name]", rewards[i].name());
        text = Replace(text, gap + "_count]", std::to_string(rewards[i].item_count));
    }
    return text;
}

std::string MessageInfo::RemainTime() const
{
    constexpr struct {
        int seconds;
        const char* text;
    } UNITS[] = {{86'400, "TIME_DAY"}, {3600, "TIME_HOUR2"}, {60, "TIME_MIN"}, {1, "TIME_SEC"}};
    if (expiry_date == 0)
        return "";
    const auto left = int64_t(std::max((tm - Services.ServerNow()) / 1000 + expiry_date * 86'400.0, 0.0));
    const auto unit =
        std::find_if(UNITS, std::end(UNITS) - 1, [&](auto& inUnit) { return left >= inUnit.seconds; });
    return Text::Format("{0:00}{1} {2}", left / unit->seconds, Locale(unit->text), Locale("TIME_LEFT"));
}
