/*
 * Sets up the tile objects of the ground, passes hits on to them and hands them back.
 * BoardTileManager holds the kind of each cell: Init reads it to choose the tiles, and RemoveAt
 * writes the new kind back after a hit, so that picture and record agree. Calls about pads go on
 * to FloatingObjectManager. Tiles are borrowed from the pools, while the painters and the sea
 * controller are owned here and exist only on stages that need them.
 */
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/level/StageData.h"
#include "puzzle/objects/goals/HiddenObjectLayer.h"
#include "puzzle/objects/goals/IceTile.h"
#include "puzzle/objects/water/FloatingObject.h"
#include "puzzle/objects/water/FloatingObjectManager.h"
#include "puzzle/objects/water/GullyPainter.h"
#include "puzzle/objects/water/GullyTile.h"
#include "puzzle/objects/water/SealSeaController.h"
#include "puzzle/objects/water/SealSeaTile.h"
#include "puzzle/objects/water/WaterWayTile.h"
#include "puzzle/objects/water/WaterwayPainter.h"
#include "puzzle/presentation/effects/BoardEffector.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/MissionManager.h"

COMPONENT(BoardLayer);

// Constructor and destructor are defined here because the unique_ptr members need the complete
// painter and controller types, which the header only declares.
BoardLayer::BoardLayer() = default;
BoardLayer::~BoardLayer() = default;

BoardEffector& BoardLayer::Effector() const
{
    return *GetComponent<BoardEffector>();
}

void BoardLayer::Init()
{
    Effector().Preload();
    // BoardTileManager must already hold the kinds of this stage: the pool sizes and the loop
    // below both depend on them.
    InGameObjectPoolManager::It().InitBoardTiles();
    for (int index = 0; index < CELL_COUNT; ++index)
        if (const int type = BoardTileManager::It().GetTypeAt(index); type > EBoardTileType::NORMAL)
            AddTile(index, type);
    // Last, so that the tiles are in place when the controllers run their own Init.
    InitControllers();
}

void BoardLayer::InitControllers()
{
    const auto make = []<class T>(std::unique_ptr<T>& outController, bool isNeeded) {
        // Stored before its Init runs, so code called from there can already reach the controller
        // through this layer. A stage without such ground drops one that is left over.
        outController = isNeeded ? std::make_unique<T>() : nullptr;
        if (isNeeded)
            outController->Init();
    };
    const StageData& level = StageDataManager::It().StageData;
    make(_waterwayPainter, level.HasWaterway());
    make(_gullyPainter, level.HasStaticWay());
    make(_sealSeaController, BoardTileManager::It().HasTile(EBoardTileType::SEAL_SEA_START));
}

void BoardLayer::AddTile(int inIndex, int inType)
{
    InGameObjectPoolManager& pools = InGameObjectPoolManager::It();
    // The two pools hand out different classes; the cast gives both branches of the conditional
    // one type.
    _tiles[inIndex] = EBoardTileTypeUtil::IsIceTile(inType)
                          ? Ref<BoardTile>(pools.IceTiles.Get(sceneObject()))
                          : pools.Tiles.Get(sceneObject());
    _tiles[inIndex]->Init(inIndex, inType);
}

void BoardLayer::AddBoardTileAt(int inIndex)
{
    // Only the picture is added; the kind recorded in BoardTileManager stays as it is.
    if (!_tiles[inIndex])
        AddTile(inIndex, EBoardTileType::NORMAL);
}

void BoardLayer::RemoveAt(int inIndex)
{
    // Kept in a local, because the goal below needs the kind from before the hit and
    // BoardTile::Clear sets the tile's own to -1.
    const int type = BoardTileManager::It().GetTypeAt(inIndex);
    if (!EBoardTileTypeUtil::IsRemovable(type))
        return;
    BoardTile& tile = *_tiles[inIndex];
    // Ice with levels left only loses one: the tile works out its next kind, which is copied to
    // the record. The goal is not counted until the hit that takes the tile away.
    if (!EBoardTileTypeUtil::IsRemovalbleByOneAttack(type)) {
        tile.GetAttacked();
        BoardTileManager::It().SetTypeAt(inIndex, tile.Type);
        return;
    }
    MissionManager::It().UpdateMission(type + MissionData::TYPE_BOARD_TILE_DELTA, EPanelUpdate::NOW);
    tile.Remove();
    _tiles[inIndex] = nullptr;
    // The ground is plain before the hidden objects are told, so whatever they read about this
    // cell is already its new state.
    BoardTileManager::It().SetTypeAt(inIndex, EBoardTileType::NORMAL);
    LayerManager::It().HiddenObjectLayer->Attack(inIndex);
}

void BoardLayer::MoveFloatingObject(int inSrcIndex, int inDstIndex, float inSeconds)
{
    FloatingObjectManager::It().MoveFloatingObject(inSrcIndex, inDstIndex, inSeconds);
}

void BoardLayer::SinkRise(int inSinkingIndex, int inRisingIndex, float inSeconds)
{
    FloatingObjectManager::It().SinkRiseFloatingObject(inSinkingIndex, inRisingIndex, inSeconds);
}

Ref<FloatingObject> BoardLayer::GetFloatingObjectAt(int inIndex) const
{
    return FloatingObjectManager::It().GetFloatingObjectAt(inIndex);
}

// The tiles serve the next stage as well.
void BoardLayer::Clear(bool /*isRestart*/)
{
    // The controllers go before the tiles return to their pools, so none of them is left holding
    // on to a tile that is waiting for reuse.
    _waterwayPainter.reset();
    _gullyPainter.reset();
    _sealSeaController.reset();
    Effector().Clear();
    // The plain ones last: the others lie on them, or are of their class.
    InGameObjectPoolManager& pools = InGameObjectPoolManager::It();
    pools.WaterWayTiles.TakeBack(sceneObject());
    pools.GullyTiles.TakeBack(sceneObject());
    pools.SealSeaTiles.TakeBack(sceneObject());
    pools.IceTiles.TakeBack(sceneObject());
    pools.Tiles.TakeBack(sceneObject());
    // The slots must not keep tiles that are back in the pools; AddBoardTileAt also takes an empty
    // slot to mean that the cell has no tile.
    _tiles = {};
}
