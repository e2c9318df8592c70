/*
 * Works out which missions are on offer, how far an area has come, and which finished missions are
 * still remembered as recent. `Initialize` copies the mission table and has to run before the
 * lists and counts, which go through that copy. Progress isn't copied: it is read from
 * `ServerModel` with each question, so the answers follow the model at once. `WhatComesNext`
 * builds on `GetMissionList`, and the counts share one loop, in which any record counts, cleared
 * or not. The recent ids live apart from this, in a file for each user that is read when first
 * needed and rewritten with each change.
 */
#include "story/missions/MissionEventManager.h"
#include "app/popups/StorageAlert.h"
#include "base/Lists.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"

namespace {
// How the table writes "no forerunner" and "no group".
constexpr std::string_view NONE = "null";

// With "a,b" both have to be cleared: the first id that isn't decides, and it gives false unless
// it is "null". The text "null" itself thus passes, since no cleared mission goes by that id. Line
// breaks are dropped first, as they would otherwise become part of an id.
bool AreForerunnersDone(const ServerStatics::Mission& inMission)
{
    if (ServerModel::Instance().mission_stat_set.empty())
        return inMission.prev == NONE;
    std::string ids = inMission.prev;
    std::erase_if(ids, [](char inLetter) { return inLetter == '\n' || inLetter == '\r'; });
    for (const std::string& id : Text::Split(ids, ','))
        if (!MissionEventManager::IsCompleteMission(id))
            return id == NONE;
    return true;
}

// The user id in the name keeps accounts on the same device apart.
std::string FileOfRecentIds()
{
    return MRVCommon::CachePath("PrevCompleMissionIds" + ServerModel::Instance().user_id());
}
} // namespace

// The text holds seconds: "5" becomes 5000 milliseconds. Text that isn't a number counts as 0, the
// start of 1970, so its time is long over.
MissionEventManager::TimeMissionData::TimeMissionData(std::string inGroupId, std::string_view inUnixSeconds)
    : groupId(std::move(inGroupId)),
      completeTm(DateTime::FromUnixMilliseconds(1000.0 * Text::ToLong(inUnixSeconds).value_or(0)))
{
}

MissionEventManager& MissionEventManager::Instance()
{
    static MissionEventManager manager;
    return manager;
}

// Forgets everything first: the recent ids may be those of another account.
void MissionEventManager::Initialize()
{
    *this = {};
    // The order of the table is kept, and it matters: `WhatComesNext` takes the first connected
    // mission on offer.
    for (const auto& [id, mission] : Statics::Instance().mission)
        _missions.push_back(mission);
}

std::vector<const ServerStatics::Mission*>
MissionEventManager::GetMissionList(int inAreaId, EMissionType inMissionType) const
{
    std::vector<const Mission*> offered;
    for (const Mission& mission : _missions)
        if (mission.area == inAreaId && mission.type == int(inMissionType) &&
            !IsCompleteMission(mission.id) && AreForerunnersDone(mission))
            offered.push_back(&mission);
    return offered;
}

MissionEventManager::Next MissionEventManager::WhatComesNext(int inAreaId) const
{
    if (const auto connected = GetMissionList(inAreaId, EMissionType::CONNECTION); !connected.empty())
        return {connected.front()};
    // An area is the last when no mission has the next number. With no rows for area 4, area 3
    // isn't reported as over even when nothing is left in it, as there is nowhere to go.
    const bool isLast = std::ranges::count(_missions, inAreaId + 1, &Mission::area) == 0;
    // Connected missions are known to be absent here, so the normal ones decide alone.
    return {nullptr, !isLast && GetMissionList(inAreaId, EMissionType::NORMAL).empty()};
}

bool MissionEventManager::IsCompleteMission(std::string_view inMissionId)
{
    // A mission without a record hasn't begun, and counts as not complete.
    const auto* stat = ServerModel::Instance().mission_stat_set.Find(inMissionId);
    return stat && stat->isClear();
}

OrderedMap<std::string, DateTime> MissionEventManager::GetPlayingTimeMissionData() const
{
    OrderedMap<std::string, DateTime> ends;
    for (const auto& [id, stat] : ServerModel::Instance().mission_stat_set)
        if (stat.playingTimeMission())
            ends[id] = stat.complete_tm;
    return ends;
}

// ---- Counts

template <class F>
MissionEventManager::Tally MissionEventManager::Count(int inAreaId, EMissionType inType, F inIsMeant) const
{
    Tally tally;
    for (const Mission& mission : _missions)
        if (mission.area == inAreaId && mission.type == int(inType) && inIsMeant(mission)) {
            ++tally.total;
            // Adds 1 for a record of whatever state and 0 for none.
            tally.begun += ServerModel::Instance().mission_stat_set.Has(mission.id);
        }
    return tally;
}

MissionEventManager::Tally MissionEventManager::CountSubType(int inAreaId, EMissionType inType,
                                                             std::string_view inSubType) const
{
    return Count(inAreaId, inType, [=](const Mission& inMission) {
        // An empty sub type matches nothing, rather than the missions that have none.
        return !inSubType.empty() && inMission.sub_type == inSubType && inMission.star > 0;
    });
}

MissionEventManager::Tally MissionEventManager::CountGroup(int inAreaId, EMissionType inType,
                                                           std::string_view inGroupId) const
{
    // Otherwise all missions without a group would be counted together as if they were one.
    const bool isGroup = !inGroupId.empty() && inGroupId != NONE;
    return Count(inAreaId, inType,
                 [=](const Mission& inMission) { return isGroup && inMission.group_id == inGroupId; });
}

int MissionEventManager::GetTotalMissionCount(int inAreaId, EMissionType inMissionType,
                                              std::string_view inSampleSubType) const
{
    return CountSubType(inAreaId, inMissionType, inSampleSubType).total;
}

int MissionEventManager::GetCompleteMissionCount(int inAreaId, EMissionType inMissionType,
                                                 std::string_view inSampleSubType) const
{
    return CountSubType(inAreaId, inMissionType, inSampleSubType).begun;
}

int MissionEventManager::GetTotalMissionCountByGroupId(int inAreaId, EMissionType inMissionType,
                                                       std::string_view inGroupId) const
{
    return CountGroup(inAreaId, inMissionType, inGroupId).total;
}

int MissionEventManager::GetCompleteMissionCountByGroupId(int inAreaId, EMissionType inMissionType,
                                                          std::string_view inGroupId) const
{
    return CountGroup(inAreaId, inMissionType, inGroupId).begun;
}

float MissionEventManager::GetMissionCompleteRatio(int inAreaId, EMissionType inMissionType) const
{
    // With 8 missions, 2 of them begun, this gives 0.25. An area without missions gives 0 instead
    // of a division by zero.
    const auto [total, begun] = Count(inAreaId, inMissionType, [](const Mission&) { return true; });
    return total == 0 ? 0 : float(begun) / total;
}

// ---- The recent ones

const std::vector<std::string>& MissionEventManager::PrevCompleteMissionIds()
{
    // Empty stands for "not read yet". A list that really is empty is read again with each call,
    // to the same result.
    if (_prevCompleteMissionIds.empty())
        LoadPrevCompleteMissionIds();
    return _prevCompleteMissionIds;
}

void MissionEventManager::AddPrevCompleteMissionIds(const std::string& inId)
{
    const Mission* mission = Statics::Instance().mission.Find(inId);
    // The last check also loads the file, before anything is added. Without it, saving would
    // replace the remembered ids by the new one alone.
    if (!mission || mission->type != int(EMissionType::NORMAL) || Lists::Has(PrevCompleteMissionIds(), inId))
        return;
    _prevCompleteMissionIds.push_back(inId);
    SavePrevCompleteMissionIds();
}

void MissionEventManager::ClearPrevCompleteMissionIds()
{
    _prevCompleteMissionIds.clear();
    // The empty list must be saved too, or the next `PrevCompleteMissionIds` would bring the old
    // ids back from the file.
    SavePrevCompleteMissionIds();
}

void MissionEventManager::LoadPrevCompleteMissionIds()
{
    using Ids = std::vector<std::string>;
    const std::string& key = MrvBuildSettings::Instance().mission_progress_key;
    // A file that is missing or can't be read gives an empty list. The key has to be the one used
    // for saving.
    _prevCompleteMissionIds = FileIOExtension::LoadFromFile<Ids>(FileOfRecentIds(), key).value_or(Ids());
}

void MissionEventManager::SavePrevCompleteMissionIds() const
{
    StorageAlert::Check(FileIOExtension::SaveAsFile(_prevCompleteMissionIds, FileOfRecentIds(),
                                                    MrvBuildSettings::Instance().mission_progress_key));
}
