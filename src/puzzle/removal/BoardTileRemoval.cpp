#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/objects/water/SealSeaController.h"
#include "puzzle/rules/BlockRemovalInfo.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/session/StageRun.h"

using namespace EBoardTileType;

void BoardTileManager::RemoveTiles(const BlockRemovalInfo& inInfo)
{
    if (inInfo.IsCreatingSpecialBlock())
        RemoveTile(inInfo.SrcIndex);
    CheckShoreline(inInfo);
    if (!inInfo.IsSpecialMatchExceptRandom())
        return RemoveTiles(inInfo.Indice);
    for (int index : inInfo.Indice)
        if (!LiveBoard::It().HasPretzelAt(index))
            RemoveTileDelayed(inInfo.GetDelayTimeAt(index), index);
}

void BoardTileManager::RemoveTiles(const std::vector<int>& inIndice)
{
    for (int index : inIndice)
        RemoveTile(index);
}

void BoardTileManager::RemoveTileDelayed(float inSeconds, int inIndex)
{
    StageRun::Later(inSeconds, {this, [=, this] { RemoveTile(inIndex); }});
}

void BoardTileManager::RemoveTile(int inIndex)
{
    if (CheckRemovable(inIndex))
        LayerManager::It().BoardLayer->RemoveAt(inIndex);
}

void BoardTileManager::CheckShoreline(const BlockRemovalInfo& inInfo)
{
    const Ref<BoardLayer>& layer = LayerManager::It().BoardLayer;
    SealSeaController* sea = layer ? layer->SealSeaController() : nullptr;
    if (!sea)
        return;
    for (int index : GetShorelineIndice(inInfo.Indice))
        sea->AttackAt(index, inInfo.IsSpecialMatchExceptRandom() ? inInfo.GetDelayTimeAt(index) : 0);
    if (inInfo.IsCreatingSpecialBlock() && GetTypeAt(inInfo.SrcIndex) == SEAL_SHORELINE)
        sea->AttackAt(inInfo.SrcIndex);
}
