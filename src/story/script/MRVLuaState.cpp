/*
 * Connects the story's Lua scripts with the game. The constructor of the state registers the
 * library `statics`, so its entries are there before any script runs. The manager's Init then
 * deciphers the package and runs it in a fresh state, from which scenes take their events.
 */
#include "story/script/MRVLuaState.h"
#include "engine/files/Disk.h"
#include "events/EventController.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "storage/GameServiceEncryption.h"
#include "story/missions/MissionEventManager.h"
#include "story/scenes/WorldMapScriptEventManager.h"
#include "worldmap/objects/WorldObject.h"
#include "worldmap/objects/WorldObjectManager.h"
#include "worldmap/town/WorldMapManager.h"

// Each entry that reads the game is a function, so the singletons are reached when it is called
// and not while the state is built. CalmSeconds and GetObjectAnimationName need
// WorldMapManager::Instance to be set by then.
void MRVLuaState::Register()
{
    constexpr const char* LIBRARY = "statics";
    AddValue(LIBRARY, "EpisodeId",
             [] { return int64_t(ServerModel::Instance().stage_info->current_episode); });
    AddValue(LIBRARY, "StageId", [] { return int64_t(ServerModel::Instance().stage_info->current_stage); });
    AddValue(LIBRARY, "CanSpendStars", [] {
        const ServerModel& player = ServerModel::Instance();
        const auto offered = MissionEventManager::Instance().GetMissionList(
            player.stage_info->current_episode, EMissionType::NORMAL);
        // Free missions don't count. With 3 stars, an offered mission for 3 is enough unless it is
        // in mission_stat_set already; one for 4 is not.
        return std::ranges::any_of(offered, [&](const auto* inMission) {
            return inMission->star > 0 && inMission->star <= player.user_attr->star &&
                   !player.mission_stat_set.Has(inMission->id);
        });
    });
    AddValue(LIBRARY, "CanTradeButterflies", [] {
        constexpr auto BUTTERFLIES = ServerStatics::EEventCondition::COLLECT_WAFFLES;
        const auto& events = EventController::Current();
        const auto* event = events.FirstEvent(BUTTERFLIES);
        // Without such an event the pointer is null and the answer is false. A condition value of
        // 10 is met by a progress of 10, not 9.
        return event && events.GetProgressDataAsInt(BUTTERFLIES) >= event->GetConditionValueAsInt() &&
               WaffleTrade::IsAllowedToday(*event);
    });
    AddValue(LIBRARY, "CalmSeconds",
             [] { return double(WorldMapManager::Instance->ScriptEventManager()->CalmSeconds()); });
    AddFunction(LIBRARY, "CheckCompleteMission", MissionEventManager::IsCompleteMission);
    AddFunction(LIBRARY, "CheckSelectedSkin", [](const std::string& inSkinId) {
        // An empty id never matches, not even a group whose usingSkinId() is empty.
        return !inSkinId.empty() &&
               std::ranges::any_of(ServerModel::Instance().structure_skins_set,
                                   [&](auto& inGroup) { return inGroup.second.usingSkinId() == inSkinId; });
    });
    AddFunction(LIBRARY, "GetObjectAnimationName", [](const std::string& inObjectId) {
        const auto object = WorldMapManager::Instance->ObjectManager()->GetObject(inObjectId);
        return object ? object->CurrentAniId() : "";
    });
}

std::string MRVLuaState::ConvertToScriptSet(std::string_view inScript, std::string_view inKey)
{
    constexpr std::pair<const char*, const char*> FUNCTIONS[] = {
        {"script_start", ""}, {"RunCompiledScript", ""}, {"script_update", "deltaTime"}, {"script_end", ""}};
    std::string script(inScript);
    // For the key "intro", "function script_start()" becomes "ScriptSet['intro'].script_start =
    // function()", and the old "end" closes it. The header must match to the letter; with an extra
    // blank it stays a global.
    for (const auto& [name, parameter] : FUNCTIONS)
        script = Text::Replace(script, Text::Format("function {0}({1})", name, parameter),
                               Text::Format("ScriptSet['{0}'].{1} = function()", inKey, name));
    // The entry is created before the functions are put into it. The table ScriptSet itself must
    // exist when this text runs.
    return Text::Format("ScriptSet['{0}'] = {{}}\n{1}", inKey, script);
}

MRVLuaStateManager& MRVLuaStateManager::Instance()
{
    static MRVLuaStateManager manager;
    return manager;
}

void MRVLuaStateManager::Init()
{
    // The old state goes before the package is read, so pointers from an earlier Script() are no
    // longer valid, even if the rest of Init throws.
    _script = std::make_unique<MRVLuaState>();
    const auto package = Disk::Read(PackagePath());
    if (!package)
        throw std::runtime_error("the story's package is missing");
    _script->Run(MrvGameService::Encryption::AES::Decrypt(*package, MrvBuildSettings::Instance().script_key),
                 "LuaState");
}

std::string MRVLuaStateManager::PackagePath()
{
    const auto* row = DataUrlExtension::Get(Statics::Instance().data_url, DataUrlExtension::LUA_SCRIPT);
    return row ? DataUrlExtension::GetFullPath(*row) : "";
}
