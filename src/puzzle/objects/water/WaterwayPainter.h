#pragma once
#include "base/Callback.h"

class WaterWayTile;

/// Lays the waterways over their tiles, and fills and drains those that depend on the rain.
class WaterwayPainter : public Tracked {
public:
    void Init();
    /// To the present weather. Calls back when the water and the pads have come to rest.
    void DrawWaterway(Callback<> inCallback);
    /// The cells of all ways.
    static int GetWaterwayIndexCount();

private:
    void UpdateWaterWay(WaterWayTile& inTile, bool isRaining);
    void OnDrawDynamicWay();

    /// Those of the ways that depend on the rain.
    std::vector<Ref<WaterWayTile>> _waterWayTiles;
    int _effectDisplayedCount = 0;
    Callback<> _onCallback;
};
