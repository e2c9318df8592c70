#include "puzzle/removal/AroundBlockRemover.h"
#include "base/Lists.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/removal/BlockRemovalManager.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/session/StageRun.h"

void AroundBlockRemover::RemoveAroundBlocks(const BlockRemovalInfo& inInfo)
{
    using namespace EBlockRemovalType;
    constexpr KindSet WITHOUT_NEIGHBOURS = {{SPECIAL_MATCH_START, SPECIAL_RAINBOW - 1},
                                            {SPECIAL_RAINBOW + 1, SPECIAL_MATCH_END},
                                            FAIRY_ATTACK,
                                            AROUND_ATTACK,
                                            REMOVE_SEAL,
                                            REMOVE_ONLY_AT,
                                            REMOVE_BY_CLEANER};
    if (WITHOUT_NEIGHBOURS(inInfo.Type))
        return;
    if (inInfo.IsRainbowBlock() && !EBlockTypeUtil::IsAttackableAtAroundBlockByRainbowMatch(
                                       EBlockRemovalTypeUtil::GetTargetBlockTypeByRainbowBlock(inInfo)))
        return;
    const float delay = inInfo.IsRainbowBlock() ? BlockRemovalManager::GetRainbowTime(inInfo) : 0;
    StageRun::Later(delay, {this, [around = GetAroundIndice(inInfo)] {
                                BlockRemovalManager::It().RemoveAt(around, AROUND_ATTACK);
                            }});
}

std::vector<int> AroundBlockRemover::GetAroundIndice(const BlockRemovalInfo& inInfo) const
{
    const LiveBoard& board = LiveBoard::It();
    std::vector<int> around;
    for (int index : inInfo.Indice) {
        if (board.HasPretzelAt(index))
            continue;
        std::vector<int> sides;
        IndexUtil::GetCross4Indice(index, sides);
        for (int side : sides) {
            // What takes several hits gets one from each target of a rainbow.
            const bool isHitAgain = inInfo.IsRainbowBlock() &&
                                    EBlockTypeUtil::IsBlockHavingLayer(board.GetBlockAtOrMovingTo(side).Type);
            if (isHitAgain || !Lists::Has(around, side))
                around.push_back(side);
        }
    }
    if (inInfo.IsCreatingSpecialBlock())
        IndexUtil::GetCross4Indice(inInfo.SrcIndex, around, inInfo.Indice);
    std::erase_if(around, [&](int index) {
        return !EBlockTypeUtil::IsRemovableByAroundMatch(board.GetBlockAt(index).Type);
    });
    return around;
}
