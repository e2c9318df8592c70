#include "standin/server/PlayerCall.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ItemIdsData.h"
#include "foundation/helpers/TimeUtil.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "server/data/records/Account.h"
#include "server/data/records/Items.h"

using namespace ServerDatas;

DateTime PlayerCall::LocalNow() const
{
    return DateTime::FromUnixMilliseconds(now) + TimeUtil::TIME_ZONE_OFFSET;
}

std::vector<std::string> PlayerCall::Ids(const char* inName) const
{
    std::vector<std::string> ids = Text::Split(args[inName].Text(), ',');
    std::erase(ids, "");
    return ids;
}

Json PlayerCall::Object(const char* inName) const
{
    const std::string& text = args[inName].Text();
    const Json object = text.empty() ? Json::Object() : Json::Parse(text, inName);
    if (!object.IsObject() || object.Has(""))
        throw Refusal{ERefusal::UNREADABLE, std::string(inName) + " can't be read"};
    return object;
}

void PlayerCall::Pay(int64_t inCash) const
{
    auto attr = player.Get<UserAttr>("user_attr");
    if (inCash < 0 || inCash > attr.cash)
        throw Refusal{ERefusal::NOT_ENOUGH, "not enough cash"};
    attr.cash -= int(inCash);
    player.Keep(attr, "user_attr");
}

// ---- Giving

namespace {
bool IsInfiniteHeart(int inItem)
{
    return inItem > int(ESubType::HEART_INFINITE_DUMMY_START) &&
           inItem < int(ESubType::HEART_INFINITE_DUMMY_END);
}

/// Infinite hearts go on where those end that the player has.
double InfiniteHeartsEnd(const PlayerCall& inCall)
{
    double end = inCall.now;
    for (int item = int(ESubType::HEART_INFINITE_DUMMY_START); item < int(ESubType::HEART_INFINITE_DUMMY_END);
         ++item)
        end = std::max(end, inCall.player.Get<Item>("item_set", std::to_string(item)).expiredTime);
    return end;
}

void GiveItem(const PlayerCall& inCall, int inItem, int64_t inCount)
{
    const std::string id = std::to_string(inItem);
    Item item = inCall.player.Get<Item>("item_set", id);
    item.item_id = inItem;
    if (IsInfiniteHeart(item.item_id)) {
        const double minutes = inCall.tables.Row("item", id)["value"].Double();
        item.expiredTime = InfiniteHeartsEnd(inCall) + minutes * 60'000 * double(inCount);
        item.count = 1;
    } else {
        item.count = Sum(item.count, inCount);
    }
    inCall.player.Keep(item, "item_set", id);
}
} // namespace

void PlayerCall::Give(std::string_view inItemIds, int inTimes) const
{
    auto attr = player.Get<UserAttr>("user_attr");
    for (const ItemIdsData& given : ItemIdsData::ParseItemIDs(inItemIds)) {
        const int64_t count = int64_t(given.item_count) * inTimes;
        switch (given.item_type) {
        case EItemType::CASH:
            attr.cash = Sum(attr.cash, count);
            break;
        case EItemType::COIN:
            attr.coin = Sum(attr.coin, count);
            break;
        case EItemType::HEART:
            attr.heart = Sum(attr.heart, count);
            break;
        case EItemType::ITEM:
            GiveItem(*this, given.item_subId, count);
            break;
        }
    }
    player.Keep(attr, "user_attr");
}

void PlayerCall::SetFlag(const std::string& inKey, const std::string& inValue) const
{
    UserFlag flag;
    flag.key = inKey;
    flag.value = inValue;
    flag.updated = Text::FromNumber(std::floor(now / 1000));
    player.Keep(flag, "user_flag_set", inKey);
}

bool PlayerCall::MayRepair() const
{
    return MrvBuildSettings::IsDev() ||
           !ExtensionMethod::IsNullOrEmpty(player.Get<UserFlag>("user_flag_set", REPAIR_FLAG).value);
}
