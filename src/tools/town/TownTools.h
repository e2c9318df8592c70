#pragma once
#include "engine/interface/Toggle.h"
#include "tools/map/TiledMap.h"

/// What `--tools` lays over the world map: the side panel, and the lines and read-outs that it switches on.
class TownTools : public Component, public ToggleListener {
public:
    /// Hears `Scenes::Loaded`.
    static void LayOver(const std::string& inScene);

    /// A switch shows the overlay of its name.
    void OnToggleEvent(Ref<Toggle> inToggle) override;
    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;
    void OnLateUpdate() override;

private:
    Ref<SceneObject> _overlays, _blockedCells, _areas;
    /// The editor's form of the package's map.
    Tiled::TiledMap _map;
};
