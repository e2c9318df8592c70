#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/BoardTileManager.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/objects/HiddenObjectLayer.h"
#include "puzzle/presentation/effects/BoardEffector.h"
#include "puzzle/session/MissionManager.h"

COMPONENT(BoardLayer);

BoardEffector& BoardLayer::Effector() const
{
    return *GetComponent<BoardEffector>();
}

void BoardLayer::Init()
{
    Effector().Preload();
    InGameObjectPoolManager::It().InitBoardTiles();
    for (int index = 0; index < CELL_COUNT; ++index)
        if (const int type = BoardTileManager::It().GetTypeAt(index); type > EBoardTileType::NORMAL)
            AddTile(index, type);
    InitControllers();
}

void BoardLayer::AddTile(int inIndex, int inType)
{
    _tiles[inIndex] = InGameObjectPoolManager::It().Tiles.Get(sceneObject());
    _tiles[inIndex]->Init(inIndex, inType);
}

void BoardLayer::AddBoardTileAt(int inIndex)
{
    if (!_tiles[inIndex])
        AddTile(inIndex, EBoardTileType::NORMAL);
}

void BoardLayer::RemoveAt(int inIndex)
{
    const int type = BoardTileManager::It().GetTypeAt(inIndex);
    if (!EBoardTileTypeUtil::IsRemovable(type))
        return;
    BoardTile& tile = *_tiles[inIndex];
    if (!EBoardTileTypeUtil::IsRemovalbleByOneAttack(type)) {
        tile.GetAttacked();
        BoardTileManager::It().SetTypeAt(inIndex, tile.Type);
        return;
    }
    MissionManager::It().UpdateMission(type + MissionData::TYPE_BOARD_TILE_DELTA, EPanelUpdate::NOW);
    tile.Remove();
    _tiles[inIndex] = nullptr;
    BoardTileManager::It().SetTypeAt(inIndex, EBoardTileType::NORMAL);
    LayerManager::It().HiddenObjectLayer->Attack(inIndex);
}

// The tiles serve the next stage as well.
void BoardLayer::Clear(bool /*isRestart*/)
{
    InGameObjectPoolManager::It().Tiles.TakeBack(sceneObject());
    _tiles = {};
}
