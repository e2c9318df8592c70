#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BoardTileManager.h"
#include "puzzle/presentation/animation/BlockAnimatorV2.h"
#include "puzzle/rules/CrossBlockObject.h"

InGameObjectPoolManager& InGameObjectPoolManager::It()
{
    static InGameObjectPoolManager manager;
    return manager;
}

void InGameObjectPoolManager::Init()
{
    BlockFactory.Init();
    BlockTrails.Preload(15);
    ComboEnergyFactory.Preload();
    ButterFlies.Preload(7);
}

void InGameObjectPoolManager::InitBoardTiles()
{
    Tiles.Preload(BoardTileManager::It().GetBlockPlaceableTileCount());
}

void InGameObjectPoolManager::SetContainer(SceneObject& inObject, EInGamePoolingObject inKind) const
{
    using Pool = InGameObjectPool;
    constexpr Pool::Container CONTAINERS[] = {&Pool::BlockContainer, &Pool::FairyContainer, nullptr,
                                              &Pool::Effects};
    if (const auto container = CONTAINERS[int(inKind)])
        inObject.SetParent(Pool::It().*container, EKeep::LOCAL);
}
