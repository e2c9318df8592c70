#pragma once
#include "base/Callback.h"

class Block;

namespace EBlockSwapResult {
enum : int {
    /// Back again.
    RETURN = 0,
    SWAPPED = 1,
    NOT_SWAPPABLE = 2,
};
}

/// Swaps two neighbours with a short motion. The board changes at its end.
class BlockSwapManager : public Tracked {
public:
    static constexpr float SWAPPING_TIME = 0.2f;
    /// The source, the destination and an `EBlockSwapResult`.
    using OnSwapped = Callback<int, int, int>;

    static BlockSwapManager& It();

    /// A refusal is reported before the call returns.
    void SwapBlocks(int inSrcIndex, int inDstIndex, bool isReturn, OnSwapped onSwapped);
    void Clear() { _swappingBlocks.clear(); }

    bool IsSwappingBlock(int inIndex) const;
    bool HasSwappingBlock() const { return !_swappingBlocks.empty(); }
    int GetSwapCount() const { return int(_swappingBlocks.size() / 2); }

private:
    bool CheckSwappable(const Ref<Block>& inSrc, const Ref<Block>& inDst) const;

    /// Two cells for each swap.
    std::vector<int> _swappingBlocks;
};
