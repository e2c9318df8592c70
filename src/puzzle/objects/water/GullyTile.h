/*
 * Declares the tile of a single gully cell, which is given its shape once in `Init` and is then
 * switched between opening, idle and ending water by its owner, `GullyPainter`.
 */
#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/objects/water/WayShapePainter.h"

class SpriteRenderer;
class StaticWayTile;

/// A cell of a gully, dry or full.
class GullyTile : public MRVBehaviour {
public:
    void Init(int inIndex, const StaticWayShapeResult& inInfo, bool inDrawWater);
    int Index() const { return _index; }

    void DisplayWaterOpenEffect(Callback<> inCallback);
    void DisplayIdleEffect();
    void DisplayWaterEndEffect(Callback<> inCallback);

    void Fields(FieldList& f) override;

private:
    Ref<SpriteRenderer> _waterSprite;
    Ref<StaticWayTile> _staticWayTile;
    int _index = -1;
    StaticWayShapeResult _shapeInfo;
};
