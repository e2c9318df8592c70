#include "puzzle/rules/AroundBlockRemover.h"
#include "puzzle/board/NotBuiltYet.h"

void AroundBlockRemover::RemoveAroundBlocks(const BlockRemovalInfo& inInfo)
{
    NotBuiltYet();
}

std::vector<int> AroundBlockRemover::GetAroundIndice(const BlockRemovalInfo& inInfo) const
{
    NotBuiltYet();
    return {};
}
