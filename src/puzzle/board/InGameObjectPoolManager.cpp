/*
 * Fills the pools before play and puts objects under the container of their kind. Init goes by the
 * stage data, so that drone trails and the ice and wood effects are prepared only where the stage
 * uses them. InitBoardTiles is a separate step, called from BoardLayer::Init, because it needs the
 * ground that BoardTileManager holds by then.
 */
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/InGameObjectPool.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/level/StageData.h"
#include "puzzle/objects/goals/IceEffect.h"
#include "puzzle/objects/goals/IceTile.h"
#include "puzzle/objects/goals/WoodEffect.h"
#include "puzzle/objects/water/SealSeaTile.h"
#include "puzzle/presentation/animation/BlockAnimatorV2.h"
#include "puzzle/removal/CrossBlockObject.h"
#include "puzzle/rules/BoardTileManager.h"

InGameObjectPoolManager& InGameObjectPoolManager::It()
{
    static InGameObjectPoolManager manager;
    return manager;
}

// Fills a pool. One of its effects plays once out of sight, so that the pictures are ready for the first hit.
template <class Effect> static void WarmUp(TemplatePool<Effect>& ioPool)
{
    ioPool.Preload(Effect::PRELOAD_COUNT);
    const Ref<Effect> effect = ioPool.Get(InGameObjectPool::It().Effects);
    // The effect goes back to the pool only when its showing ends. The pool is captured by
    // reference and has to outlive that, as the members of the static manager do.
    effect->DisplayForCaching({effect.Get(), [=, &ioPool] { ioPool.Push(effect); }});
}

void InGameObjectPoolManager::Init()
{
    BlockFactory.Init();
    BlockTrails.Preload(15);
    ComboEnergyFactory.Preload();
    ButterFlies.Preload(7);
    const StageData& level = StageDataManager::It().StageData;
    if (level.HasDroneBlock())
        DroneTrails.Preload(5);
    // Reads the stage record instead of BoardTileManager, so this step does not depend on the
    // ground being set up.
    if (std::ranges::any_of(level.BoardDatas, EBoardTileTypeUtil::IsIceTile))
        WarmUp(IceEffects);
    if (level.HasWoodBlock())
        WarmUp(WoodEffects);
}

void InGameObjectPoolManager::InitBoardTiles()
{
    constexpr int SEAL_TILE_PRELOAD_COUNT = 30;
    const BoardTileManager& ground = BoardTileManager::It();
    // Sized by the cells that can hold a block, not by the tiles shown at the start. Ice gets the
    // same number below, even if a single cell is frozen.
    Tiles.Preload(ground.GetBlockPlaceableTileCount());
    if (ground.HasTile(EBoardTileType::SEAL_SEA_START))
        SealSeaTiles.Preload(SEAL_TILE_PRELOAD_COUNT + 1);
    if (ground.HasIceTile())
        IceTiles.Preload(ground.GetBlockPlaceableTileCount());
}

void InGameObjectPoolManager::SetContainer(SceneObject& inObject, EInGamePoolingObject inKind) const
{
    using Pool = InGameObjectPool;
    // Indexed by the number of the kind, so the order must match EInGamePoolingObject, and a
    // further kind needs an entry. Kind 2 has nullptr, which leaves the object's parent as it is.
    constexpr Pool::Container CONTAINERS[] = {&Pool::BlockContainer, &Pool::FairyContainer, nullptr,
                                              &Pool::Effects};
    if (const auto container = CONTAINERS[int(inKind)])
        inObject.SetParent(Pool::It().*container, EKeep::LOCAL);
}
