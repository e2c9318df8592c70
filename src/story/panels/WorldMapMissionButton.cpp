/*
 * Decides whether the missions' button is marked, at the start and whenever a SetMissionNewIcon
 * message arrives. What has been seen is kept in the preferences, so a mission counts as new just
 * once.
 */
#include "story/panels/WorldMapMissionButton.h"
#include "engine/files/Preferences.h"
#include "engine/motion/Animator.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "server/client/model/ServerModel.h"
#include "story/missions/MissionEventManager.h"
#include "ui/sound/SoundManager.h"

COMPONENT(WorldMapMissionButton);

namespace {
bool IsSeenForTheFirstTime(const ServerStatics::Mission& inMission)
{
    // Missions of one group share a key: once the first has been seen, the others aren't new.
    const std::string key = ExtensionMethod::IsNullOrEmpty(inMission.group_id)
                                ? "new_mission_" + inMission.id
                                : "new_group_mission_" + inMission.group_id;
    if (Preferences::GetInt(key) != 0)
        return false;
    // Asking changes the answer: the next call for the same key returns false.
    Preferences::Set(key, 1);
    return true;
}
} // namespace

void WorldMapMissionButton::Fields(FieldList& f)
{
    f("_newIconAnimator", _newIconAnimator);
}

void WorldMapMissionButton::OnStart()
{
    Messages<SetMissionNewIcon>().Add(this, [this](auto&) { setMissionNewIcon(); });
    setMissionNewIcon();
}

// The button is still marked after the town has slept, but its animation has to begin again.
void WorldMapMissionButton::OnShow()
{
    if (_isNewIcon)
        _newIconAnimator->Play("show");
}

void WorldMapMissionButton::setMissionNewIcon()
{
    bool isMarked = false;
    // There is no early way out, because the check also records each mission as seen. Stopping at
    // the first hit would leave the rest to raise the mark again later.
    for (const EMissionType type : {EMissionType::NORMAL, EMissionType::CONNECTION})
        for (const auto* mission : MissionEventManager::Instance().GetMissionList(
                 ServerModel::Instance().stage_info->current_episode, type))
            isMarked |= IsSeenForTheFirstTime(*mission) || !mission->item_ids.empty();
    // The animation and the sound start only on the change from unmarked to marked, not at each
    // new look.
    const bool wasMarked = std::exchange(_isNewIcon, isMarked);
    if (!isMarked) {
        _newIconAnimator->Play("hided");
    } else if (!wasMarked) {
        _newIconAnimator->Play("show");
        SoundManager::Instance().Play("UI_Mission_Update", "sfx_ui");
    }
}
