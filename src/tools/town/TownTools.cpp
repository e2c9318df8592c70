/*
 * Puts the tools' prefab over the world map, then lets toggles show and hide its overlays by name.
 * While an overlay is active, its lines are asked for again in each late update, since
 * `DebugLines` forgets them every frame.
 */
#include "tools/town/TownTools.h"
#include "engine/Template.h"
#include "foundation/settings/ResourceName.h"
#include "tools/town/GizmosExtension.h"
#include "tools/town/SideEditor.h"
#include "worldmap/objects/WorldObjectManager.h"
#include "worldmap/town/WorldMapManager.h"

COMPONENT(TownTools);

void TownTools::LayOver(const std::string& inScene)
{
    if (inScene == ResourceName::SCENE_WORLDMAP && WorldMapManager::Instance)
        Template::Instantiate("Prefabs/Tools/TownTools");
}

void TownTools::Fields(FieldList& f)
{
    f("_overlays", _overlays)("_blockedCells", _blockedCells)("_areas", _areas);
}

void TownTools::OnCreate()
{
    // Relies on the town's manager being there, which `LayOver` checks before it makes the prefab.
    const WorldMapManager& town = *WorldMapManager::Instance;
    GetComponent<SideEditor>()->Camera = {town.mainCamera, town.uiCamera};
    Messages<MessageDrawBlockedCells>().Add(this, [](const MessageDrawBlockedCells& inMessage) {
        GizmosExtension::DrawIsoWireCube_GL_Line(inMessage.Object, inMessage.Color);
    });
}

void TownTools::OnToggleEvent(Ref<Toggle> inToggle)
{
    const auto overlay = _overlays->FindAnywhere(inToggle->Name());
    if (!overlay)
        return;
    overlay->SetActive(inToggle->IsOn());
    // The map is initialised when the areas are first switched, not at the start, and not again
    // once it has a path.
    if (overlay == _areas && _map.MapPath().empty())
        _map.Initialize(std::string());
}

void TownTools::OnLateUpdate()
{
    if (_blockedCells->IsActive())
        WorldMapManager::Instance->ObjectManager()->DrawLine();
    // Until the map is initialised there may be no layer to draw.
    if (_areas->IsActive() && _map.AreaLayer())
        for (const auto& [name, polygons] : _map.AreaLayer()->namedObjects)
            for (const Tiled::MapObject& polygon : polygons)
                GizmosExtension::DrawIsoWireCube_GL_Line(polygon);
}
