/*
 * Tells whether a mission's predecessors are done, and which episode the player has reached.
 */
#include "server/data/rows/Mission.h"
#include "base/Lists.h"
#include "foundation/GameServices.h"
#include "foundation/settings/GameConfig.h"
#include "server/client/model/ServerModel.h"

using ServerStatics::Mission;

bool Mission::CheckCompletedPrevMission(const std::vector<std::string>& inCompletedMissionIds) const
{
    // An empty `prev` gives an empty list, for which `all_of` is true: such a mission has nothing
    // to wait for.
    return std::ranges::all_of(PrevMissionIds(), [&](const std::string& inId) {
        return inId == "null" || Lists::Has(inCompletedMissionIds, inId);
    });
}

int Mission::GetCurrentEpisodeId()
{
    if (GameConfig::TEST_EPISODE)
        return GameConfig::TEST_EPISODE;
    const auto lastMissions = Text::Split(Services.SystemValue("episode_last_mission_ids").value_or(""), ',');
    const auto& missions = ServerModel::Instance().mission_stat_set;
    // A mission without a record counts as not cleared. If only the first of three is cleared, the
    // search stops at index 1, which gives episode 2.
    const auto current = std::ranges::find_if(lastMissions, [&](const std::string& inId) {
        const ServerDatas::MissionStat* mission = missions.Find(inId);
        return !mission || !mission->isClear();
    });
    return current == lastMissions.end() ? 1 : int(current - lastMissions.begin()) + 1;
}
