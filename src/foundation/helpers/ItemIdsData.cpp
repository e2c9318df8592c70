#include "foundation/helpers/ItemIdsData.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ProjectExtensions.h"

using ExtensionMethod::IntValue;
using ProjectExtensions::Locale;

ItemIdsData::ItemIdsData(std::string_view inEntry)
{
    const std::vector<std::string> parts = Text::Split(inEntry, ':');
    if (parts.size() < 3)
        return;
    item_type = EItemType(IntValue(parts[0]));
    item_subId = IntValue(parts[1]);
    item_count = IntValue(parts[2]);
}

std::vector<ItemIdsData> ItemIdsData::ParseItemIDs(std::string_view inEntries)
{
    const std::vector<std::string> entries = Text::Split(inEntries, ',');
    return {entries.begin(), entries.end()};
}

std::string ItemIdsData::name() const
{
    switch (item_type) {
    case EItemType::CASH:
        return Locale("CASH");
    case EItemType::COIN:
        return Locale("COIN");
    case EItemType::HEART:
        return Locale("HEART");
    case EItemType::ITEM: {
        const auto item = Services.ItemOf(item_subId);
        return item ? Locale(item->name) : "";
    }
    }
    return "";
}

std::string ItemIdsData::GetDescription() const
{
    const auto item = item_type == EItemType::ITEM ? Services.ItemOf(item_subId) : std::nullopt;
    return item ? Locale(item->desc) : "";
}

int ItemIdsData::GetValue() const
{
    switch (item_type) {
    case EItemType::CASH:
    case EItemType::COIN:
    case EItemType::HEART:
        return item_count;
    case EItemType::ITEM:
        return Services.ItemOf(item_subId).value_or(GameServices::Item()).value;
    }
    return 0;
}

bool ItemIdsData::HasHeartInfiniteItem() const
{
    return item_type == EItemType::ITEM && item_subId > int(ESubType::HEART_INFINITE_DUMMY_START) &&
           item_subId < int(ESubType::HEART_INFINITE_DUMMY_END);
}

Asset<Sprite> ItemIdsData::GetSpriteImage() const
{
    const std::string start = "Textures/CommonReward/reward_";
    switch (item_type) {
    case EItemType::CASH:
        return Sprite::Load(start + "cash_1");
    case EItemType::HEART:
        return Sprite::Load(start + "heart");
    case EItemType::ITEM:
        return Sprite::Load(start + std::to_string(item_subId));
    default:
        return nullptr;
    }
}
