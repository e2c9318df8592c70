/*
 * Gives an ice tile its break effect on each hit, and holds a removed tile out of the pool until
 * that effect has ended.
 */
#include "puzzle/objects/goals/IceTile.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/presentation/effects/BoardEffector.h"

COMPONENT(IceTile);

void IceTile::GetAttacked()
{
    BoardTile::GetAttacked();
    // Comes after the base call, because Type is read here as the level left after the hit and
    // Type + 1 as the one before.
    LayerManager::It().BoardLayer->Effector().DisplayIceExplosion(Index, Type + 1, Type);
}

void IceTile::Remove()
{
    sceneObject().SetActive(false);
    LayerManager::It().BoardLayer->Effector().DisplayIceExplosion(Index, EBoardTileType::ICE_LV_1, -1,
                                                                  {this, &IceTile::PushTile});
}

void IceTile::PushTile()
{
    Clear();
    InGameObjectPoolManager::It().IceTiles.Push(this);
}
