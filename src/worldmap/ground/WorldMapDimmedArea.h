#pragma once
#include "engine/Component.h"
#include "engine/Geometry.h"

class MapData;
class MeshRenderer;
class WorldGrid;

/// The dusk that lies over the ground of the areas that aren't open yet.
class WorldMapDimmedArea : public Component {
public:
    /// Anew, from what the grid says is open.
    void GenerateDimmedArea(const MapData& inMapData, const WorldGrid& inGrid);

    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;

private:
    /// The first squashes what the second has turned: so the square cells become those of the map.
    Ref<SceneObject> _body;
    Ref<MeshRenderer> _meshRenderer;
    Color _color;
};
