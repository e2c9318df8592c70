#pragma once
#include "puzzle/rules/BlockRemovalInfo.h"

/// How the board moves with a blast: removed blocks burst away from its centre, and the ring around it leans
/// back.
namespace BlockRemovalAnimationHelper {
/// What a removed cell plays, of `EBlockAnimationType`; -1 for the usual.
int GetAnimationType(int inRemovalType, int inSrcIndex, int inTargetIndex);

struct BlockTensionInfo {
    int index;
    /// Rings from the centre: each starts a little later.
    int distance;
    int animationType;
};
std::vector<BlockTensionInfo> GetTensionRange(const BlockRemovalInfo& inInfo);
} // namespace BlockRemovalAnimationHelper
