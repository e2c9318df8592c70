#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/objects/water/WayShapePainter.h"

class SpriteRenderer;
class WaterEdge;
class WaterwayAnimationObject;

/// The bed of a cell of standing water, with its inner corners and the motions of the water. Kinds are shapes
/// of `EBoardTileType`.
class StaticWayTile : public MRVBehaviour {
public:
    static constexpr float TIME_TO_CLOSE_WAY = 1.2f;

    void Draw(int inType, const StaticWayShapeResult& inInfo, bool inDrawWater);
    /// The corners stay where they are.
    void Rotate(float inValue);
    /// "" for what is no channel.
    static const char* GetEdgeSpriteNameByType(int inType, bool inDrawWater);

    void DisplayWaterOpenEffect(int inType, Callback<> inCallback);
    void DisplayWaterIdleEffect(const StaticWayShapeResult& inInfo);
    void DisplayWaterEndEffect(int inType, Callback<> inCallback);

    void Fields(FieldList& f) override;

private:
    void SetEdge(bool isActive, size_t inCorner, const char* inSpriteName);
    void UpdateEdgeTile(bool isOpen);
    void DisplayWaterWayEffect(std::string_view inEffectType, int inType, Callback<> inCallback = {});

    Ref<SpriteRenderer> _mainSprite;
    Ref<WaterwayAnimationObject> _effect;
    /// Clockwise from the upper right; made when they are first needed.
    std::array<Ref<WaterEdge>, 4> _waterEdges;
    int _type = -1;
};
