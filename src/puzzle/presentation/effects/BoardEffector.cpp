#include "puzzle/presentation/effects/BoardEffector.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/level/StageData.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/effects/EffectPool.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/MissionManager.h"

COMPONENT(BoardEffector);

void BoardEffector::Preload()
{
    EffectPool& pool = EffectPool::It();
    pool.Preload(EInGameEffect::BOARD_TILE_EXPLOSION, 20);
    pool.Preload(EInGameEffect::BOARD_TILE_EDGE, 30);
    if (MissionManager::It().IsMissionTile(EBoardTileType::ICE_LV_1) || BoardTileManager::It().HasIceTile()) {
        _iceEffector.emplace().Init(*_container);
        DisplayIceIdleEffect();
    }
    if (std::ranges::count(StageDataManager::It().StageData.BoardDatas,
                           int(EBoardTileType::SEAL_SEA_START)) == 0)
        return;
    pool.Preload(EInGameEffect::BOARD_SEA_SPREAD, 10);
    pool.Preload(EInGameEffect::BOARD_SEA_SHORELINE, 10);
}

void BoardEffector::Clear()
{
    StopAllRoutines();
    _iceEffector.reset();
    InGameObjectPoolManager::It().IceEffects.TakeBack(*_container);
}

Ref<IceEffect> BoardEffector::DisplayIceExplosion(int inIndex, int inOldType, int inNewType,
                                                  Callback<> inCallback, Callback<> onTriggered)
{
    if (_iceEffector)
        return _iceEffector->Display(inIndex, inOldType, inNewType, std::move(inCallback),
                                     std::move(onTriggered));
    onTriggered();
    inCallback();
    return nullptr;
}

void BoardEffector::DisplayIceIdleEffect()
{
    if (_iceEffector)
        StartRoutine(_iceEffector->Co_DisplayIdle());
}

void BoardEffector::DisplayTileExplosionEffect(int inIndex)
{
    if (BoardTileManager::It().IsBlockPlaceablePosition(inIndex))
        EffectPool::It().Play(EInGameEffect::BOARD_TILE_EXPLOSION, _container,
                              Coordinate::ToBlockPosition(inIndex), "FX1_blocktile1");
}

void BoardEffector::DisplayTileEdgeEffect(const std::vector<int>& inIndice)
{
    constexpr float HALF = GameConfig::BLOCK_HALF_WIDTH;
    constexpr struct {
        int direction;
        float x, y;
    } SIDES[] = {{EDirection::TOP, 0, HALF},
                 {EDirection::RIGHT, HALF, 0},
                 {EDirection::BOTTOM, 0, -HALF},
                 {EDirection::LEFT, -HALF, 0}};
    for (int index : inIndice)
        for (const auto [direction, x, y] : SIDES)
            if (std::ranges::count(inIndice, IndexUtil::GetIndexByDirection(index, direction)) == 0)
                DisplayTileEdgeEffect(Coordinate::ToBlockPosition(index) + Vec2(x, y), x != 0);
}

void BoardEffector::DisplayTileEdgeEffect(Vec3 inPosition, bool isUpright)
{
    EffectPool::It().Play(EInGameEffect::BOARD_TILE_EDGE, _container, inPosition, "FX1_blocktile2",
                          isUpright ? 90 : 0);
}

void BoardEffector::DisplaySeaWaterEffect(int inIndex)
{
    EffectPool::It().Play(EInGameEffect::BOARD_SEA_SPREAD, LayerManager::It().EffectLayer->sceneObject(),
                          Coordinate::ToBlockPosition(inIndex), "FX1_seafx1");
}

void BoardEffector::DisplaySeaShorlineEffect(int inIndex, Callback<> onWet)
{
    EffectPool::It().Play(EInGameEffect::BOARD_SEA_SHORELINE, _container,
                          Coordinate::ToBlockPosition(inIndex), "FX1_tile_wet_open1", 0, std::move(onWet));
}
