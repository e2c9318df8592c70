#include "server/client/model/AnswerKeys.h"
#include "server/client/request/ServerRequestManager.h"

namespace {
void Merge(std::string& outText, const Json& inValue)
{
    outText = inValue.Text();
}

void Merge(bool& outFlag, const Json& inValue)
{
    outFlag = inValue.Bool();
}

// What the new record lacks goes back to its usual value.
template <class Record> void Merge(Maybe<Record>& outRecord, const Json& inValue)
{
    outRecord = {};
    if (inValue.IsObject())
        outRecord.Edit().DecodeFromJson(inValue);
}

// A list is always that of the last answer.
template <class Record> void Merge(std::vector<Record>& outList, const Json& inValue)
{
    outList.clear();
    for (const Json& item : inValue.Items())
        if (item.IsObject())
            outList.emplace_back().DecodeFromJson(item);
}

// An answer names the entries that changed; the others stay.
template <class Entry> void Merge(OrderedMap<std::string, Entry>& ioSet, const Json& inValue)
{
    for (const auto& [name, value] : inValue.Members()) {
        if (!value.IsObject())
            continue;
        Entry& entry = ioSet[name];
        if constexpr (std::derived_from<Entry, ServerRecord>)
            (entry = Entry()).DecodeFromJson(value);
        else
            Merge(entry, value);
    }
}

template <auto FIELD> constexpr AnswerKey Key(const char* inName)
{
    return {inName, [](ServerModel& ioModel, const Json& inValue) { Merge(ioModel.*FIELD, inValue); },
            [](ServerModel& ioModel) {
                auto& field = ioModel.*FIELD = {};
                if constexpr (requires { field.Edit(); })
                    field.Edit();
            },
            [](ServerModel& ioModel, const char* inName, FieldList& f) { f(inName, ioModel.*FIELD); }};
}

constexpr AnswerKey KEYS[] = {
    {"error", [](ServerModel& ioModel, const Json& inValue) { FromJson(inValue, ioModel.error.emplace()); }},
    {"statics",
     [](ServerModel&, const Json& inValue) { ServerRequestManager::Instance().ParseStaticData(inValue); }},
    Key<&ServerModel::agree_per_device>("agree_per_device"),
    Key<&ServerModel::agree_per_user>("agree_per_user"),
    Key<&ServerModel::album_reward>("album_reward"),
    Key<&ServerModel::album_set>("album_set"),
    Key<&ServerModel::attend>("attend"),
    Key<&ServerModel::attend_checkin>("attend_checkin"),
    Key<&ServerModel::attend_set>("attend_set"),
    Key<&ServerModel::cash_tree>("cash_tree"),
    Key<&ServerModel::character_set>("character_set"),
    Key<&ServerModel::vesko_reward_list>("vesko_reward_list"),
    Key<&ServerModel::coupon_result>("coupon_result"),
    Key<&ServerModel::device_id_updated>("device_id_updated"),
    Key<&ServerModel::episode_set>("episode_set"),
    Key<&ServerModel::event_campaign>("event_campaign"),
    Key<&ServerModel::event_campaign_list>("event_campaign_list"),
    Key<&ServerModel::event_campaign_stat>("event_campaign_stat"),
    Key<&ServerModel::event_campaign_stat_set>("event_campaign_stat_set"),
    Key<&ServerModel::event_gift_coupon_list>("event_gift_coupon_list"),
    Key<&ServerModel::event_gift_stat_set>("event_gift_stat_set"),
    Key<&ServerModel::event_progress>("event_progress"),
    Key<&ServerModel::event_progress_set>("event_progress_set"),
    Key<&ServerModel::exist_attr>("exist_attr"),
    Key<&ServerModel::exist_item_set>("exist_item_set"),
    Key<&ServerModel::exist_stage>("exist_stage"),
    Key<&ServerModel::exist_user>("exist_user"),
    Key<&ServerModel::friend_score_set_set>("friend_score_set_set"),
    Key<&ServerModel::friend_set>("friend_set"),
    Key<&ServerModel::friend_stage_set>("friend_stage_set"),
    Key<&ServerModel::game_rsc_set>("game_rsc_set"),
    Key<&ServerModel::game_status>("game_status"),
    Key<&ServerModel::gamefriend_set>("gamefriend_set"),
    Key<&ServerModel::higher_price_of_recently>("higher_price_of_recently"),
    Key<&ServerModel::invite_reward>("invite_reward"),
    Key<&ServerModel::invite_reward_id_list>("invite_reward_id_list"),
    Key<&ServerModel::item_list>("item_list"),
    Key<&ServerModel::item_set>("item_set"),
    Key<&ServerModel::left>("left"),
    Key<&ServerModel::luckybox_reward>("luckybox_reward"),
    Key<&ServerModel::maintenance_list>("maintenance_list"),
    Key<&ServerModel::message>("message"),
    Key<&ServerModel::message_set>("message_set"),
    Key<&ServerModel::message_stat>("message_stat"),
    Key<&ServerModel::mission_stat_set>("mission_stat_set"),
    Key<&ServerModel::mreport_list>("mreport_list"),
    Key<&ServerModel::notice>("notice"),
    Key<&ServerModel::offline_history>("offline_history"),
    Key<&ServerModel::otp>("otp"),
    Key<&ServerModel::package_status_list>("package_status_list"),
    Key<&ServerModel::parcel_set>("parcel_set"),
    Key<&ServerModel::parcel_stat>("parcel_stat"),
    Key<&ServerModel::payment_enc>("payment_enc"),
    Key<&ServerModel::payment_log_week_list>("payment_log_week_list"),
    Key<&ServerModel::payment_stats_daily>("payment_stats_daily"),
    Key<&ServerModel::payment_stats_monthly>("payment_stats_monthly"),
    Key<&ServerModel::payment_stats_total_set>("payment_stats_total_set"),
    Key<&ServerModel::payment_ticket>("payment_ticket"),
    Key<&ServerModel::platform_type>("platform_type"),
    Key<&ServerModel::player_remove_resp>("player_remove_resp"),
    Key<&ServerModel::registered>("registered"),
    Key<&ServerModel::report_result>("report_result"),
    Key<&ServerModel::reward_destroyed>("reward_destroyed"),
    Key<&ServerModel::reward_list>("reward_list"),
    Key<&ServerModel::roulette_interval>("roulette_interval"),
    Key<&ServerModel::roulette_reward>("roulette_reward"),
    Key<&ServerModel::slot_info_set>("slot_info_set"),
    Key<&ServerModel::stage_clear_all_reward_list>("stage_clear_all_reward_list"),
    Key<&ServerModel::stage_info>("stage_info"),
    Key<&ServerModel::stage_set>("stage_set"),
    Key<&ServerModel::structure_skins_set>("structure_skins_set"),
    Key<&ServerModel::structure_stat_set>("structure_stat_set"),
    Key<&ServerModel::success>("success"),
    Key<&ServerModel::todo>("todo"),
    Key<&ServerModel::treasure_reward_status_set>("treasure_reward_status_set"),
    Key<&ServerModel::tutorial_reward_status_set>("tutorial_reward_status_set"),
    Key<&ServerModel::user_attr>("user_attr"),
    Key<&ServerModel::user_data>("user_data"),
    Key<&ServerModel::user_event>("user_event"),
    Key<&ServerModel::user_event_gift_list>("user_event_gift_list"),
    Key<&ServerModel::user_event_raffle_result>("user_event_raffle_result"),
    Key<&ServerModel::user_event_set>("user_event_set"),
    Key<&ServerModel::user_flag_set>("user_flag_set"),
    Key<&ServerModel::user_info>("user_info"),
    Key<&ServerModel::user_platform>("user_platform"),
    Key<&ServerModel::user_platform_list>("user_platform_list"),
    Key<&ServerModel::user_profile>("user_profile"),
    Key<&ServerModel::user_profile_set>("user_profile_set"),
};
} // namespace

std::span<const AnswerKey> AnswerKey::All()
{
    return KEYS;
}

const AnswerKey* AnswerKey::Find(std::string_view inName)
{
    static const auto PLACES = [] {
        std::unordered_map<std::string_view, const AnswerKey*> places;
        for (const AnswerKey& key : KEYS)
            places[key.name] = &key;
        return places;
    }();
    const auto place = PLACES.find(inName);
    return place == PLACES.end() ? nullptr : place->second;
}
