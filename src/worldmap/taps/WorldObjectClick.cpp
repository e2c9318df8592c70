#include "app/services/AnalyticsManager.h"
#include "engine/motion/Animator.h"
#include "payment/PopupCashShop.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "story/missions/MissionEventManager.h"
#include "story/scenes/WorldMapScriptEventManager.h"
#include "ui/PopupManager.h"
#include "worldmap/animals/StationaryAnimal.h"
#include "worldmap/camera/WorldTouchController.h"
#include "worldmap/missions/MissionStart.h"
#include "worldmap/missions/PopupTimeMissionInfo.h"
#include "worldmap/objects/WorldObject.h"
#include "worldmap/objects/WorldObjectManager.h"
#include "worldmap/town/WorldMapManager.h"
#include "worldmap/town/WorldMapMessages.h"

// What a thing in the town does when it is tapped.

namespace {
int CurrentArea()
{
    return ServerModel::Instance().stage_info->current_episode;
}
} // namespace

void WorldObject::ClickObject()
{
    const bool isChoosingSkins = WorldMapManager::Instance->IsSkinSelectionActive();
    if (!WorldTouchController::Instance()->TouchEnable() || (isChoosingSkins && !HasSkins()))
        return;
    if (_nonFlyingObject)
        _nonFlyingObject->OnTouchSKA();
    if (!_animator)
        return;
    PlayClickAnimation();
    SwitchToggle();
    if (isChoosingSkins || HandleTimeMission())
        return;
    if (GetCurrentPopupName().empty()) {
        if (CheckPlayingInterableAnimation())
            _manager->PlayScript(GetCurrentScriptName());
    } else if (const ComponentType* popup = ComponentType::Find(GetCurrentPopupName())) {
        const auto scenes = WorldMapManager::Instance->ScriptEventManager();
        const auto goOn = [scenes](const Hashtable&) { scenes->StartIdleEvent(); };
        scenes->StopIdleEvent();
        if (!PopupManager::Instance().Show({popup, {}, {&*scenes, goOn}}))
            goOn({});
    }
}

bool WorldObject::HasSkins() const
{
    const auto* row = Data();
    const auto* skins =
        row ? ServerModel::Instance().structure_skins_set.Find(row->selection_group_id) : nullptr;
    return skins && !row->selection_group_id.empty() && skins->hasSkin();
}

void WorldObject::PlayClickAnimation()
{
    _clickSequence.Kill();
    _clickBody->transform().SetLocalScale(1);
    _clickSequence = Tween::PunchScale(_clickBody->transform(), {0.2f, 0.2f, 0}, 0.3f, 3, 1);
}

void WorldObject::SwitchToggle()
{
    const std::string_view mark = TOGGLE_KEY;
    const std::string other =
        _currentAniId.starts_with(mark) ? _currentAniId.substr(mark.size()) : TOGGLE_KEY + _currentAniId;
    if (_animator && _animator->HasState(ConvertAnimationId(other, _currentLayer)))
        ChangeAnimation(other, _currentLayer);
}

bool WorldObject::CheckPlayingInterableAnimation() const
{
    return _data && _data->Interactable && _data->ScriptData.Has(_currentAniId);
}

const BaseMapObjectData::BaseMapObjectDataScript& WorldObject::CurrentScript() const
{
    static const BaseMapObjectData::BaseMapObjectDataScript NONE;
    const auto* script = _data ? _data->ScriptData.Find(_currentAniId) : nullptr;
    return script ? *script : NONE;
}

// ---- Missions that take time

bool WorldObject::HandleTimeMission()
{
    if (!Data())
        return false;
    for (const auto& [id, end] : MissionEventManager::Instance().GetPlayingTimeMissionData()) {
        const auto* mission = Statics::Instance().mission.Find(id);
        if (!mission || mission->time_target_world_structure_id != _id)
            continue;
        if (end <= ServerModel::Instance().localServerTime()) {
            PopupManager::Instance().CloseAll(false);
            StartMission(CurrentArea(), id);
        } else if (PopupManager::Instance().hasNoPopup()) {
            ShowTimeMissionInfo(id);
        }
        return true;
    }
    return false;
}

void WorldObject::StartMission(int inAreaId, const std::string& inMissionId)
{
    MissionStart::Play(inAreaId, inMissionId);
}

void WorldObject::ShowTimeMissionInfo(const std::string& inMissionId)
{
    PopupManager::Instance().Show<PopupTimeMissionInfo>(
        {}, {this, &WorldObject::OnTimeMissionInfoClosed},
        {{PopupTimeMissionInfo::EParam::S_MISSION_ID, inMissionId}});
}

void WorldObject::OnTimeMissionInfoClosed(const Hashtable& inResult)
{
    using EParam = PopupTimeMissionInfo::EParam;
    if (inResult.Has(EParam::S_COMPLETE_MISSION_ID)) {
        StartMission(CurrentArea(), inResult.Get<std::string>(EParam::S_COMPLETE_MISSION_ID));
    } else if (inResult.Has(EParam::B_NOT_ENOUGH_BILL)) {
        AnalyticsManager::GoodsShop(AnalyticsManager::Path::No_CASH);
        PopupManager::Instance().Show<PopupCashShop>();
    }
}
