#include "puzzle/presentation/animation/BlockRemovalAnimationHelper.h"
#include "puzzle/board/NotBuiltYet.h"

int BlockRemovalAnimationHelper::GetAnimationType(int inRemovalType, int inSrcIndex, int inTargetIndex)
{
    NotBuiltYet();
    return {};
}

std::vector<BlockRemovalAnimationHelper::BlockTensionInfo>
BlockRemovalAnimationHelper::GetTensionRange(const BlockRemovalInfo& inInfo)
{
    NotBuiltYet();
    return {};
}
