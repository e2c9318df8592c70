#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/objects/water/WayShapePainter.h"

class AnimationObject;
class SpriteRenderer;
class StaticWayTile;

/// A cell of the sea, or of its shore.
class SealSeaTile : public MRVBehaviour {
public:
    /// The shapes of the sea count from 0.
    void DrawSea(const StaticWayShapeResult& inInfo);
    /// Nothing where an effect shows it.
    void DrawShoreline(bool inFXRequired);

    void Fields(FieldList& f) override;

private:
    void ShowSea(bool isShown);

    Ref<SpriteRenderer> _seaSprite;
    Ref<StaticWayTile> _staticWayTile;
    Ref<AnimationObject> _animator;
};
