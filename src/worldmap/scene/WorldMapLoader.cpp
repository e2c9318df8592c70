#include "app/scenes/LoadingManager.h"
#include "engine/Template.h"
#include "engine/input/Input.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"
#include "ui/CanvasDepthChanger.h"
#include "worldmap/camera/WorldTouchController.h"
#include "worldmap/scene/WorldMapSchedule.h"
#include "worldmap/town/WorldMapManager.h"

/// All that the scene "WorldMap" holds: it wakes the town, and closes its eyes when the next scene comes.
class WorldMapLoader : public Component {
protected:
    void OnStart() override { StartRoutine(Co_Enter()); }
    void OnDestroy() override
    {
        if (const auto town = WorldMapManager::Instance)
            town->SetSeen(false);
    }

private:
    // Opened by itself, without the start-up, the scene shows a town that isn't loaded.
    Routine Co_Enter()
    {
        if (const auto town = WorldMapManager::Instance) {
            co_await town->Co_Initialize();
            co_return;
        }
        co_await NextFrame{};
        Template::Instantiate(WorldMapManager::TEMPLATE);
        LoadingManager::Instance().Hiding();
    }
};

COMPONENT(WorldMapLoader);

namespace {
/// What the start popup shows.
Routine Co_LoadResources()
{
    InGameResourceManager::It().LoadResources();
    Template::Load("Prefabs/UI/Popup/InGame/Contents/MissionItemDetail");
    co_await NextFrame{};
    co_await NextFrame{};
}
} // namespace

Routine WorldMapManager::Co_Initialize()
{
    SetSeen(true);
    WorldTouchController::Instance()->SetTouchEnable(false);
    for (const char* id : {"Heart", "Cash", "Coin", "GameStartButton"})
        Publish(MessageReset{id});
    sceneObject().SetActive(true);
    Input::SetMultiTouch(true);
    co_await Co_LoadResources();
    co_await StartRoutine(WorldMapSchedule::Co_Schedule(*this));
    ResetTimeEvent();
    StopRoutine(MIDNIGHT_UPDATE_KEY);
    StartRoutine(Co_MidnightUpdate(), MIDNIGHT_UPDATE_KEY);
    co_await WorldMapSchedule::Co_AwaitNewDay(*this);
}
