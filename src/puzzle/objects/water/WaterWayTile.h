#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/objects/water/WayShapePainter.h"

class SpriteRenderer;
class WaterwayAnimationObject;

/// The bed of a waterway's cell, and the motions of its water. Kinds are shapes of `EBoardTileType`.
class DynamicWayTile : public MRVBehaviour {
public:
    static constexpr const char* WATER_WAY_EFFECT_PATH = "Prefabs/Effects/InGame/FX1_waterway1/FX1_waterway1";

    void Draw(int inType, float inRotation, bool inDrawWater);
    float RotateAngle() const { return transform().LocalAngles().z; }
    Ref<WaterwayAnimationObject> AnimationObject() const { return _effect; }

    /// A motion that can't be played has ended at once.
    void DisplayDynamicWayOpenEffect(int inIndex, int inType, Callback<> inCallback);
    void DisplayDynamicWayIdleEffect(int inIndex, int inType);
    void DisplayDynamicWayEndEffect(int inIndex, int inType, Callback<> inCallback);
    /// 1 where the way bends clockwise, 2 the other way round; else -1, and a log line.
    static int GetWaterwayDirection(int inIndex);

    void Fields(FieldList& f) override;

private:
    void AddWaterwayFX();
    void DrawEdge(bool hasWater);
    void DisplayDynamicWaterwayEffect(int inIndex, std::string_view inEffectType, int inType,
                                      Callback<> inCallback);

    Ref<SpriteRenderer> _mainSprite, _edge;
    Ref<WaterwayAnimationObject> _effect;
};

/// A cell of a waterway, with water or without.
class WaterWayTile : public MRVBehaviour {
public:
    void Init(int inIndex, WayShapeResult inInfo, bool inDrawWater);
    int Index() const { return _index; }

    void DisplayCreateFlowingWayEffect(Callback<> inCallback);
    void DisplayIdleFlowingWayEffect();
    void DisplayFlowingWayEndEffect(Callback<> inCallback);

    void Fields(FieldList& f) override;

private:
    void ShowWater(bool isShown);

    Ref<SpriteRenderer> _waterSprite;
    Ref<DynamicWayTile> _dynamicWayTile;
    /// Points to the next cell.
    Ref<SceneObject> _current;
    int _index = -1, _type = -1;
};
