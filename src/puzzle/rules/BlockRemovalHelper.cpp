/*
 * Each method passes control straight to `NotBuiltYet` and reads or changes no state; the check
 * has false as its return value after that call.
 */
#include "puzzle/rules/BlockRemovalHelper.h"
#include "puzzle/board/NotBuiltYet.h"

void BlockRemovalHelper::Add(const BlockRemovalInfo& inInfo)
{
    NotBuiltYet();
}

void BlockRemovalHelper::OnBlockRemoved(int inIndex)
{
    NotBuiltYet();
}

void BlockRemovalHelper::RemoveIndexInSlidingRequiredIndice(int inIndex)
{
    NotBuiltYet();
}

bool BlockRemovalHelper::CheckHasSlidableBlock(int inIndex, const BlockRemovalInfo& inInfo) const
{
    NotBuiltYet();
    return {};
}
