/*
 * Draws one gully cell from a way and a water sprite that share one shape and rotation. The water
 * sprite is shown only while the water idles; the opening and ending effects of the way tile play
 * without it. After an opening, the caller has to ask for the idle effect.
 */
#include "puzzle/objects/water/GullyTile.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/objects/water/StaticWayTile.h"

COMPONENT(GullyTile);

void GullyTile::Fields(FieldList& f)
{
    f("water", _waterSprite)("way", _staticWayTile);
}

void GullyTile::Init(int inIndex, const StaticWayShapeResult& inInfo, bool inDrawWater)
{
    _index = inIndex;
    // Kept because the later effects need the same shape again.
    _shapeInfo = inInfo;
    _staticWayTile->Rotate(inInfo.rotation);
    _staticWayTile->Draw(inInfo.type, inInfo, inDrawWater);
    _waterSprite->transform().SetLocalAngle(inInfo.rotation);
    // The water picture is chosen for dry cells too, so filling them later only has to switch it
    // on.
    BoardTilePainter::SetSprite(*_waterSprite, inInfo.type - EBoardTileType::GULLY_WATER_WAY_DELTA);
    _waterSprite->SetEnabled(false);
    if (inDrawWater)
        DisplayIdleEffect();
}

void GullyTile::DisplayWaterOpenEffect(Callback<> inCallback)
{
    _waterSprite->SetEnabled(false);
    _staticWayTile->DisplayWaterOpenEffect(_shapeInfo.type, std::move(inCallback));
}

void GullyTile::DisplayIdleEffect()
{
    _waterSprite->SetEnabled(true);
    _staticWayTile->DisplayWaterIdleEffect(_shapeInfo);
}

void GullyTile::DisplayWaterEndEffect(Callback<> inCallback)
{
    _waterSprite->SetEnabled(false);
    _staticWayTile->DisplayWaterEndEffect(_shapeInfo.type, std::move(inCallback));
}
