#include "worldmap/missions/MissionStart.h"
#include "story/missions/MissionScriptEventManager.h"
#include "story/scenes/WorldMapScriptEventManager.h"
#include "worldmap/camera/WorldTouchController.h"
#include "worldmap/hud/WorldMapUI.h"
#include "worldmap/town/WorldMapManager.h"

void MissionStart::Play(int inAreaId, const std::string& inMissionId, Callback<> inCallback)
{
    const auto touch = WorldTouchController::Instance();
    const auto life = WorldMapManager::Instance->ScriptEventManager();
    const auto giveBack = [=] {
        touch->SetTouchEnable(true);
        life->StartIdleEvent();
        inCallback();
    };
    // A finger that holds the camera lets go of it.
    touch->SetTouchEnable(false);
    WorldMapManager::Instance->worldMapUI().ForgetMissionList();
    MissionScriptEventManager::Instance().StartMission({&*life, giveBack}, inAreaId, inMissionId);
}
