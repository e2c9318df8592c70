/*
 * Draws a cell of standing water in layers: a bed, an effect that carries the moving water, and up
 * to four pieces where the bank juts into a corner. Draw picks the sprites from one kind and stops
 * the effect; the open, idle and end motions then play on it. Opening and closing also animate the
 * corners that Draw left active. Rotate turns the bed and the effect alone, because the corners
 * are placed by the sides of the cell and not by its shape.
 */
#include "puzzle/objects/water/StaticWayTile.h"
#include "base/Text.h"
#include "engine/Template.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/objects/water/WaterEdge.h"
#include "puzzle/objects/water/WaterwayAnimationObject.h"
#include "puzzle/session/StageRun.h"

COMPONENT(StaticWayTile);

void StaticWayTile::Fields(FieldList& f)
{
    f("bed", _mainSprite)("effect", _effect);
}

using namespace EBoardTileTypeUtil;

/// The shape of the water that fills a gully.
static int WaterOf(int inType)
{
    return IsGully(inType) ? inType - GULLY_WATER_WAY_DELTA : inType;
}

void StaticWayTile::Draw(int inType, const StaticWayShapeResult& inInfo, bool inDrawWater)
{
    // SetEdge reads the stored kind to decide whether a corner loops, so it is set before the
    // corners are drawn.
    _type = inType;
    // The sea uses the beds of the gullies: SEAL_SEA_START + 3 shows the bed GULLY_START + 3.
    BoardTilePainter::SetSprite(*_mainSprite,
                                IsSealSea(inType) ? inType - SEAL_SEA_START + GULLY_START : inType);
    BoardTilePainter::SetSprite(*_effect->Renderer(), WaterOf(inType));
    _effect->Stop(true);
    // The order must match CORNERS in SetEdge, since the position in this array picks the place
    // and the angle there.
    const bool corners[] = {inInfo.rightTop, inInfo.rightBottom, inInfo.leftBottom, inInfo.leftTop};
    for (size_t corner = 0; corner < _waterEdges.size(); ++corner)
        SetEdge(corners[corner], corner, GetEdgeSpriteNameByType(inType, inDrawWater));
}

void StaticWayTile::Rotate(float inValue)
{
    _mainSprite->transform().SetLocalAngle(inValue);
    _effect->transform().SetLocalAngle(inValue);
}

const char* StaticWayTile::GetEdgeSpriteNameByType(int inType, bool inDrawWater)
{
    using enum WaterEdge::EType;
    if (WayShapePainter::GetBaseType(inType) < 0)
        return "";
    // The sea is tested first and a waterway falls through to WATER, so inDrawWater changes the
    // result for a gully alone.
    return WaterEdge::GetSpriteName(IsSealSea(inType)                 ? SEA
                                    : IsGully(inType) && !inDrawWater ? GULLY
                                                                      : WATER);
}

void StaticWayTile::SetEdge(bool isActive, size_t inCorner, const char* inSpriteName)
{
    constexpr float EDGE_POS = 27, DEPTH = -5;
    constexpr struct {
        // Corner 1, the lower right, has the side (1, -1); times 27 that puts it at (27, -27),
        // turned by 180 degrees.
        Vec2 side;
        float angle;
    } CORNERS[] = {{{1, 1}, -90}, {{1, -1}, 180}, {{-1, -1}, 90}, {{-1, 1}, 0}};

    Ref<WaterEdge>& edge = _waterEdges[inCorner];
    // A corner that isn't needed makes no object, and one made by an earlier Draw is hidden or
    // shown again instead of being built anew.
    if (isActive && !edge) {
        edge = Template::Instantiate("Prefabs/Effects/InGame/FX1_waterway1/FX1_edgepoint1", sceneObject())
                   ->GetComponent<WaterEdge>();
        edge->transform().SetLocalPosition({CORNERS[inCorner].side * EDGE_POS, DEPTH});
        edge->transform().SetLocalAngle(CORNERS[inCorner].angle);
    }
    if (edge)
        edge->sceneObject().SetActive(isActive);
    if (!isActive)
        return;
    edge->Init(inSpriteName);
    if (IsSealSea(_type))
        edge->DisplayLoopAnimation();
}

// ---- The water

void StaticWayTile::DisplayWaterOpenEffect(int inType, Callback<> inCallback)
{
    UpdateEdgeTile(true);
    DisplayWaterWayEffect("open", inType, std::move(inCallback));
}

void StaticWayTile::DisplayWaterIdleEffect(const StaticWayShapeResult& inInfo)
{
    // A curve is open on two neighbouring sides. An inner corner between them means that the
    // diagonal cell there is not part of the water, so the bend is one cell wide and takes the
    // WATER_EDGE_POINT clip. In a wider pool that cell is filled, and the clip of the plain curve
    // plays.
    const bool isThinBend = inInfo.type == GULLY_CURVE &&
                            (inInfo.leftTop || inInfo.rightTop || inInfo.leftBottom || inInfo.rightBottom);
    DisplayWaterWayEffect("loop", isThinBend ? int(WATER_EDGE_POINT) : inInfo.type);
}

void StaticWayTile::DisplayWaterEndEffect(int inType, Callback<> inCallback)
{
    UpdateEdgeTile(false);
    DisplayWaterWayEffect("close", inType);
    // The callback waits for a timer of 1.2 seconds and not for the clip, unlike the opening,
    // which hands its callback to the effect.
    StageRun::Later(TIME_TO_CLOSE_WAY, std::move(inCallback));
}

void StaticWayTile::UpdateEdgeTile(bool isOpen)
{
    for (const Ref<WaterEdge>& edge : _waterEdges) {
        if (!edge || !edge->sceneObject().IsActiveSelf())
            continue;
        if (isOpen)
            edge->DisplayOpenAnimation(WaterEdge::GetSpriteName(WaterEdge::EType::WATER));
        else
            edge->DisplayCloseAnimation();
    }
}

void StaticWayTile::DisplayWaterWayEffect(std::string_view inEffectType, int inType, Callback<> inCallback)
{
    _effect->Play(Text::Format("FX1_boardTiles{0}_{1}1", WaterOf(inType), inEffectType),
                  std::move(inCallback));
}
