/*
 * Removes a seal in two timed steps after starting its animation: the cell is freed first, and the
 * block is pooled later.
 */
#include "puzzle/objects/water/SealBlock.h"
#include "puzzle/board/EBlockAnimationType.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/StageRun.h"

COMPONENT(SealBlock);

void SealBlock::Remove(int /*inAnimationType*/, Callback<int> onCellFree)
{
    constexpr float UNTIL_CELL_IS_FREE = 1.5f, UNTIL_GONE = 2;
    AnimateBlock(EBlockAnimationType::REMOVE);
    StageRun::Later(UNTIL_CELL_IS_FREE, {this, [=, this] {
                                             MissionManager::It().UpdateLazyMissionUI(EBlockType::SEAL);
                                             // `Index` is read when this runs, at 1.5 seconds. The
                                             // block must still be its own then, which is why it
                                             // is pooled only at 2.
                                             onCellFree(Index);
                                         }});
    StageRun::Later(UNTIL_GONE, {this, [this] { InGameObjectPoolManager::It().PushBlock(this); }});
}
