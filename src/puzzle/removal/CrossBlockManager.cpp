#include "puzzle/removal/CrossBlockManager.h"
#include "engine/motion/Tween.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBlockRemovalType.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/effects/EffectPool.h"
#include "puzzle/removal/BlockRemovalManager.h"
#include "puzzle/removal/CrossBlockObject.h"
#include "puzzle/session/StageRun.h"

CrossBlockManager& CrossBlockManager::It()
{
    static CrossBlockManager manager;
    return manager;
}

void CrossBlockManager::Clear()
{
    // The scene outlives the reset by some frames, in which none may arrive.
    for (const auto& butterfly : std::exchange(_activeObjects, {}))
        if (butterfly)
            butterfly->Clear();
    _targetFinder.EndWave();
}

void CrossBlockManager::Add(Block& inBlock, Callback<int> onCellFree)
{
    const int index = inBlock.Index;
    SceneObject& effects = LayerManager::It().EffectLayer->sceneObject();
    const Vec2 place = inBlock.transform().LocalPosition().XY();
    std::vector<int> neighbours;
    IndexUtil::GetCross4Indice(index, neighbours);

    // In front of the blocks that burst here.
    constexpr float DEPTH = -1;
    const auto butterfly = InGameObjectPoolManager::It().ButterFlies.Get(effects, {place, DEPTH});
    _activeObjects.push_back(butterfly);
    butterfly->Fly(inBlock, _targetFinder.GetAttackTarget(neighbours));
    EffectPool::It().Play(EInGameEffect::CAN_BLOCK_CAST, effects, place, "FX1_blockcross1_castfx1");
    StageRun::Later(GameConfig::BLOCK_SLIDING_DELAY_AFTER_NORMAL_MATCH, {this, [=] { onCellFree(index); }});
}

void CrossBlockManager::OnAttacked(int inIndex)
{
    EffectPool::It().Play(EInGameEffect::CAN_BLOCK_EXPLOSION, LayerManager::It().EffectLayer->sceneObject(),
                          Coordinate::ToBlockPosition(inIndex), "FX1_blockcross1_explode1");
    _targetFinder.RemoveTarget(inIndex);
    const auto block = LayerManager::It().BlockLayer->GetBlockAtOrMovingTo(inIndex);
    if (block && !block->IsRemoving && EBlockTypeUtil::IsAttackableByCrossBlock(block->Type))
        BlockRemovalManager::It().RemoveAt(inIndex, EBlockRemovalType::FAIRY_ATTACK);
}

void CrossBlockManager::RemoveActiveObject(CrossBlockObject& inObject)
{
    std::erase(_activeObjects, &inObject);
    if (_activeObjects.empty())
        _targetFinder.EndWave();
}
