/*
 * Shows a cell of a flowing way from two parts: an outer tile with the standing water and the
 * current marker, and an inner one with the bed, its edge and the moving effect. Init stores the
 * cell and its shape, which the later motions reuse, so it has to come before them. Filling plays
 * the opening clip, then shows the water and loops; draining hides the water first and then plays
 * the closing clip. Directions come from the stage's waterway data, looked up by cell.
 */
#include "puzzle/objects/water/WaterWayTile.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/Template.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/level/StageData.h"
#include "puzzle/level/WaterwayData.h"
#include "puzzle/objects/water/WaterEdge.h"
#include "puzzle/objects/water/WaterwayAnimationObject.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"

COMPONENT(WaterWayTile);
COMPONENT(DynamicWayTile);

void DynamicWayTile::Fields(FieldList& f)
{
    f("bed", _mainSprite)("edge", _edge);
}

void WaterWayTile::Fields(FieldList& f)
{
    f("water", _waterSprite)("way", _dynamicWayTile)("current", _current);
}

static WaterwayData::Directions GetDirectionsAt(int inIndex)
{
    // A cell without a way gets NONE on both sides, which hides the current marker and counts as
    // no bend.
    const WaterwayData* way = StageDataManager::It().StageData.GetWaterwayData(inIndex);
    return way ? way->GetCenterDirectionAt(inIndex)
               : WaterwayData::Directions{EDirection::NONE, EDirection::NONE};
}

void WaterWayTile::Init(int inIndex, WayShapeResult inInfo, bool inDrawWater)
{
    // ShowWater and the effects read these two members, so they are set before anything is shown.
    _index = inIndex;
    _type = inInfo.type;
    // Draw stops the effect and sets the edge, so it has to precede the idle loop below; the other
    // way round it would halt the loop just started.
    _dynamicWayTile->Draw(_type, inInfo.rotation, inDrawWater);
    BoardTilePainter::SetSprite(*_waterSprite, _type);
    _waterSprite->transform().SetLocalAngle(inInfo.rotation);
    _current->transform().SetLocalAngle(
        float(EDirectionUtil::DirectionToDegree(GetDirectionsAt(inIndex).out)));
    if (inDrawWater)
        DisplayIdleFlowingWayEffect();
    else
        ShowWater(false);
}

void WaterWayTile::ShowWater(bool isShown)
{
    _waterSprite->SetEnabled(isShown);
    // The marker needs a way out to point to, so without one it stays hidden even when the cell
    // holds water.
    _current->SetActive(isShown && GetDirectionsAt(_index).out != EDirection::NONE);
}

void WaterWayTile::DisplayCreateFlowingWayEffect(Callback<> inCallback)
{
    // The standing water appears only when the opening clip has ended, and the caller is told
    // after the idle loop has begun. If the clip can't be played, the same steps follow at once.
    _dynamicWayTile->DisplayDynamicWayOpenEffect(_index, _type, {this, [=, this] {
                                                                     DisplayIdleFlowingWayEffect();
                                                                     inCallback();
                                                                 }});
}

void WaterWayTile::DisplayIdleFlowingWayEffect()
{
    ShowWater(true);
    _dynamicWayTile->DisplayDynamicWayIdleEffect(_index, _type);
}

void WaterWayTile::DisplayFlowingWayEndEffect(Callback<> inCallback)
{
    ShowWater(false);
    _dynamicWayTile->DisplayDynamicWayEndEffect(_index, _type, std::move(inCallback));
}

// ---- Its bed

void DynamicWayTile::Draw(int inType, float inRotation, bool inDrawWater)
{
    const bool isWaterway = EBoardTileTypeUtil::IsWaterway(inType);
    // A waterway's bed is the gully of the same shape, GULLY_WATER_WAY_DELTA further on. The water
    // itself goes on the effect, which gets the unshifted kind below.
    BoardTilePainter::SetSprite(*_mainSprite,
                                isWaterway ? inType + EBoardTileType::GULLY_WATER_WAY_DELTA : inType);
    if (isWaterway)
        AddWaterwayFX();
    if (_effect) {
        BoardTilePainter::SetSprite(*_effect->Renderer(), inType);
        _effect->Stop(true);
    }
    _edge->SetEnabled(EBoardTileTypeUtil::IsCurveWayTile(inType));
    DrawEdge(inDrawWater);
    // The whole object turns, and with it the effect made beneath it, so neither the bed nor the
    // effect is given an angle of its own.
    transform().SetLocalAngle(inRotation);
}

void DynamicWayTile::AddWaterwayFX()
{
    // A tile that is drawn again keeps its effect. If the effect can't be made, the member stays
    // null, and the motions then report their end without playing.
    if (_effect)
        return;
    const Ref<SceneObject> effect = Template::Instantiate(WATER_WAY_EFFECT_PATH, sceneObject());
    _effect = effect ? effect->GetComponent<WaterwayAnimationObject>() : nullptr;
    if (!_effect)
        return Log::Error(
            Text::Format("Effect doesn't have EffectAnimation - prefab path : {0}", WATER_WAY_EFFECT_PATH));
    effect->transform().SetLocalPosition({0, 0, -2});
}

void DynamicWayTile::DrawEdge(bool hasWater)
{
    _edge->SetSprite(InGameResourceManager::It().GetSprite(
        WaterEdge::GetSpriteName(hasWater ? WaterEdge::EType::WATER : WaterEdge::EType::GULLY)));
}

void DynamicWayTile::DisplayDynamicWayOpenEffect(int inIndex, int inType, Callback<> inCallback)
{
    DisplayDynamicWaterwayEffect(inIndex, "openway", inType, std::move(inCallback));
}

void DynamicWayTile::DisplayDynamicWayIdleEffect(int inIndex, int inType)
{
    DrawEdge(true);
    DisplayDynamicWaterwayEffect(inIndex, "loopway", inType, {});
}

void DynamicWayTile::DisplayDynamicWayEndEffect(int inIndex, int inType, Callback<> inCallback)
{
    DrawEdge(false);
    DisplayDynamicWaterwayEffect(inIndex, "closeway", inType, std::move(inCallback));
}

void DynamicWayTile::DisplayDynamicWaterwayEffect(int inIndex, std::string_view inEffectType, int inType,
                                                  Callback<> inCallback)
{
    const bool isCurve = inType == EBoardTileType::WATER_CURVE;
    // The last digit of a clip's name is the turn, 1 or 2 for a curve and 1 for other shapes. A
    // curve whose turn is unknown gives -1 and skips the clip, but still calls back, so that a
    // caller who counts finished cells isn't left waiting.
    const int turn = isCurve ? GetWaterwayDirection(inIndex) : 1;
    if (!_effect || turn < 0)
        return inCallback();
    // A curve that bends clockwise thus opens with the clip of WATER_EDGE_POINT that ends in
    // "openway1".
    const int shape = isCurve ? int(EBoardTileType::WATER_EDGE_POINT) : inType;
    _effect->Play(Text::Format("FX1_boardTiles{0}_{1}{2}", shape, inEffectType, turn), std::move(inCallback));
}

int DynamicWayTile::GetWaterwayDirection(int inIndex)
{
    // Two steps of EDirection make a quarter turn, and the modulo carries it past the last
    // direction back to the first. If out is two steps after in, the answer is 1; if in is two
    // steps after out, it is 2. Equal or opposite directions match neither test.
    constexpr int QUARTER = 2;
    const auto [in, out] = GetDirectionsAt(inIndex);
    if (EDirectionUtil::IsMainDirection(in) && out == (in + QUARTER) % EDirection::COUNT)
        return 1;
    if (EDirectionUtil::IsMainDirection(out) && in == (out + QUARTER) % EDirection::COUNT)
        return 2;
    Log::Error("BoardEffector::DisplayDynamicWaterway() - loopWayType == -1");
    return -1;
}
