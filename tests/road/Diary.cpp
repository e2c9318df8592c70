#include "Diary.h"
#include "engine/files/Disk.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ItemIdsData.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "social/HeartSimulator.h"
#include "storage/FileIOExtension.h"

namespace {
std::string File()
{
    return Disk::DataFolder() + "/diary";
}
} // namespace

Diary Diary::Open()
{
    return Disk::Read(File()) ? FileIOExtension::LoadFromFile<Diary>(File()).value() : Diary();
}

void Diary::Save() const
{
    FileIOExtension::SaveAsFile(*this, File());
}

void Diary::Begin()
{
    const ServerModel& model = ServerModel::Instance();
    stage = model.currentStage();
    stars = model.user_attr->star;
    cash = model.user_attr->cash;
    hearts = model.user_attr->heart;
    began = model._stm;
    for (const auto& [id, item] : model.item_set)
        Receive(item.item_id, item.count);
}

void Diary::Receive(std::string_view inItemIds)
{
    for (const ItemIdsData& each : ItemIdsData::ParseItemIDs(inItemIds))
        if (each.item_type == EItemType::CASH)
            cash += each.item_count;
        else if (each.item_type == EItemType::HEART)
            hearts += each.item_count;
        else if (each.item_type == EItemType::ITEM)
            Receive(each.item_subId, each.item_count);
}

void Diary::Receive(int inItem, int inCount)
{
    items[std::to_string(inItem)] += inCount;
}

bool Diary::Note(const std::string& inDeed)
{
    return !Has(inDeed) && (deeds.push_back(inDeed), true);
}

void Diary::BookMissionsAndEvents()
{
    const ServerModel& model = ServerModel::Instance();
    for (const auto& [id, mission] : Statics::Instance().mission) {
        const auto* state = model.mission_stat_set.Find(id);
        if (state && Note("began " + id))
            stars -= mission.star;
        if (state && state->isClear() && Note("finished " + id)) {
            cash -= haste.Find(id) ? *haste.Find(id) : 0;
            Receive(mission.item_ids);
        }
    }
    for (const auto& [id, event] : Statics::Instance().events) {
        const bool isOpen = std::ranges::count(model.event_campaign_list, event.campaign,
                                               &ServerDatas::EventCampaign::campaign);
        if (!isOpen && Note("rewarded " + event.campaign))
            Receive(event.item_ids);
    }
}

std::vector<std::string> Diary::Differences() const
{
    const ServerModel& model = ServerModel::Instance();
    std::vector<std::string> lines;
    const auto compare = [&](std::string_view inWhat, int inOwn, int inTheGames) {
        if (inOwn != inTheGames)
            lines.push_back(Text::Format("{0}: he counts {1}, the game {2}", inWhat, inOwn, inTheGames));
    };
    compare("stage", stage, model.currentStage());
    compare("stars", stars, model.user_attr->star);
    compare("cash", cash, model.user_attr->cash);

    // The clock gives hearts too, and on a slow machine the road takes that long.
    const double interval = *Text::ToDouble(*Services.SystemValue("heart_time")) * 1000;
    const int shown = HeartSimulator::Instance().HeartCount();
    compare("hearts", std::clamp(shown, hearts, hearts + int((model._stm - began) / interval)), shown);

    for (const auto& [id, row] : Statics::Instance().item) {
        const std::string key = Text::Format("{0}", id);
        compare("item " + key, items.Find(key) ? *items.Find(key) : 0,
                model.item_set.Find(key) ? model.item_set.Find(key)->count : 0);
    }
    for (const auto& [group, skins] : model.structure_skins_set)
        compare("skin of " + group, SKIN,
                Statics::Instance().world_structure_skin.Find(skins.usingSkinId())->layer_id);
    return lines;
}
