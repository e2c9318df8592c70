#pragma once
#include "engine/Component.h"

class MeshRenderer;
class Sprite;
template <class T> class Asset;
struct GridNode;

/// The ground of one area: the sprites of all its cells in one mesh, or in a few when they are very many.
class TileSetObject : public Component {
public:
    /// Takes a few frames. Calls back with true at the end; cells whose sprite is missing stay empty.
    Routine GenerateTileSet(std::string inAreaName, std::vector<GridNode*> inTileList,
                            Callback<bool> onSuccess);
    const std::string& AreaName() const { return _areaName; }

    void Fields(FieldList& f) override;

private:
    Routine Co_GenerateTileSet(std::vector<GridNode*> inTileList, Callback<bool> onSuccess);

    /// The first comes with the template.
    std::vector<Ref<MeshRenderer>> tileSetMeshRendererList;
    std::string _areaName;
};

/// The sprite of a kind of ground; none, and an error line, when the bundle "tiles" lacks it.
Asset<Sprite> FindTileSprite(std::string_view inName);
