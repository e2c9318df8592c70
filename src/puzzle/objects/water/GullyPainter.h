#pragma once
#include "base/Callback.h"

class GullyTile;

/// Lays the gullies over their tiles, and fills and drains them with the rain. Those that start with water
/// keep it.
class GullyPainter : public Tracked {
public:
    void Init();
    /// To the present weather. Calls back when the water and the pads have come to rest.
    void FillGully(Callback<> inCallback);
    /// The cells that the weather changes.
    int GetGullyIndexCount() const { return int(_gullyTiles.size()); }

private:
    void UpdateGully(Ref<GullyTile> inTile, bool isRaining);
    void OnDrawWater();

    /// Those that the weather changes.
    std::vector<Ref<GullyTile>> _gullyTiles;
    int _effectDisplayedCount = 0;
    Callback<> _onCallback;
};

/// For the level editor.
namespace StaticWayFinder {
/// The cells of a dry gully that hang together with this one and have its very kind of ground. Of other
/// ground it is the cell alone, and nothing where there is none.
std::vector<int> Detect(int inIndex);
} // namespace StaticWayFinder
