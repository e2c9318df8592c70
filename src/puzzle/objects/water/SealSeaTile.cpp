/*
 * Shows a cell as open sea by giving one shape, counted from 0, to a sprite, an inner way tile and
 * a looping animation, or hides these three parts so that the cell reads as shore.
 */
#include "puzzle/objects/water/SealSeaTile.h"
#include "base/Text.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/objects/water/StaticWayTile.h"
#include "puzzle/presentation/animation/AnimationObject.h"

COMPONENT(SealSeaTile);

void SealSeaTile::Fields(FieldList& f)
{
    f("sea", _seaSprite)("way", _staticWayTile)("waves", _animator);
}

void SealSeaTile::DrawSea(const StaticWayShapeResult& inInfo)
{
    const int type = EBoardTileType::SEAL_SEA_START + inInfo.type;
    ShowSea(true);
    _staticWayTile->Rotate(inInfo.rotation);
    _staticWayTile->Draw(type, inInfo, false);
    BoardTilePainter::SetSprite(*_seaSprite, type);
    _seaSprite->transform().SetLocalAngle(inInfo.rotation);
    _animator->transform().SetLocalAngle(inInfo.rotation);
    // The sea borrows the loop clips of the waterways, so here the shape is added to
    // WATER_WAY_START and not to SEAL_SEA_START.
    _animator->Play(Text::Format("FX1_boardTiles{0}_loop1", EBoardTileType::WATER_WAY_START + inInfo.type));
}

void SealSeaTile::DrawShoreline(bool inFXRequired)
{
    // With an effect, the parts stay as they were, shown or hidden.
    if (!inFXRequired)
        ShowSea(false);
}

void SealSeaTile::ShowSea(bool isShown)
{
    _seaSprite->SetEnabled(isShown);
    _staticWayTile->sceneObject().SetActive(isShown);
    _animator->sceneObject().SetActive(isShown);
}
