#include "puzzle/removal/BlockMerger.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/EBlockAnimationType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/ObstacleLayer.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/objects/DroneController.h"
#include "puzzle/objects/FacilityManager.h"
#include "puzzle/removal/BlockRemovalManager.h"
#include "puzzle/removal/SpecialBlockCreator.h"
#include "puzzle/session/StageRun.h"

namespace {
BlockLayer& Layer()
{
    return *LayerManager::It().BlockLayer;
}

int GetStretch(int inFrom, int inTo)
{
    const int step = std::abs(inFrom - inTo);
    return step == COLUMN_COUNT + 1   ? EBlockAnimationType::STRETCH_LT
           : step == COLUMN_COUNT - 1 ? EBlockAnimationType::STRETCH_RT
           : step % COLUMN_COUNT == 0 ? EBlockAnimationType::STRETCH_VERTICAL
           : step <= COLUMN_COUNT / 2 ? EBlockAnimationType::STRETCH_HORIZONTAL
                                      : EBlockAnimationType::IDLE;
}
} // namespace

void BlockMerger::RemoveBlocksCreatingSpecialBlock(const BlockRemovalInfo& inInfo)
{
    DroneController* drones = FacilityManager::It().DroneController();
    for (int index : inInfo.Indice) {
        const Ref<Block> block = Layer().GetBlockAtOrMovingTo(index);
        if (!block || block->IsRemoving || LayerManager::It().ObstacleLayer->CheckPretzel(*block))
            continue;
        const Callback<int> go = {this, [=, this](int) {
                                      if (!drones || !drones->GetDroneByBlockType(block->Type))
                                          return RemoveAfterMoveTo(block, inInfo.SrcIndex);
                                      // The block flies to its drone instead.
                                      block->IsRemoving = false;
                                      Layer().RemoveBlock(block, EBlockAnimationType::IDLE);
                                  }};
        block->IsRemoving = true;
        if (block->IsSliding())
            block->StopSliding(go);
        else
            go(index);
    }
    SpecialBlockCreator::CreateSpecialBlock(inInfo);
    if (drones)
        drones->UpdateCreatingSpecalBlock(Layer().GetBlockTypeAtOrMovingTo(inInfo.Indice.front()));
}

void BlockMerger::RemoveAfterMoveTo(Ref<Block> inBlock, int inIndex)
{
    using namespace GameConfig;
    constexpr float WITHOUT_LOCK = 0.15f;
    const float rest = (BLOCK_COMPOSITION_LOCK_ENABLE ? BLOCK_COMPOSITION_LOCK_TIME : WITHOUT_LOCK) -
                       BLOCK_COMPOSITION_TIME - BLOCK_COMPOSITION_STRETCH_ANI_DELAY;
    const Callback<> onMoved = {
        this, [=, this] {
            inBlock->transform().SetLocalScale(0);
            StageRun::Later(rest, {this, [=] { Layer().RemoveBlockAfterMove(*inBlock); }});
        }};
    // Behind the new block, whose birth is to be seen.
    constexpr float DEPTH = 1;
    inBlock->AnimateBlock(GetStretch(inBlock->Index, inIndex));
    BlockRemovalManager::It().AddRemovingBlock(inBlock->Index);
    StageRun::Later(
        BLOCK_COMPOSITION_STRETCH_ANI_DELAY,
        {this, [=] {
             inBlock->MoveTo({Coordinate::ToBlockPosition(inIndex), DEPTH}, BLOCK_COMPOSITION_TIME, onMoved);
         }});
}
