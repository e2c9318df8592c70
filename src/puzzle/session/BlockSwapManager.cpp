#include "puzzle/session/BlockSwapManager.h"
#include "puzzle/board/NotBuiltYet.h"

BlockSwapManager& BlockSwapManager::It()
{
    static BlockSwapManager manager;
    return manager;
}

void BlockSwapManager::SwapBlocks(int inSrcIndex, int inDstIndex, bool isReturn, OnSwapped onSwapped)
{
    NotBuiltYet();
}

bool BlockSwapManager::IsSwappingBlock(int inIndex) const
{
    NotBuiltYet();
    return {};
}

bool BlockSwapManager::CheckSwappable(const Ref<Block>& inSrc, const Ref<Block>& inDst) const
{
    NotBuiltYet();
    return {};
}
