#pragma once
#include "puzzle/rules/BlockRemovalInfo.h"

/// Keeps which of the removed cells need a new block, and asks for it when the cell is free. A removal is
/// booked when it starts.
class BlockRemovalHelper {
public:
    void Add(const BlockRemovalInfo& inInfo);
    void OnBlockRemoved(int inIndex);
    /// A swap holds the cell.
    void RemoveIndexInSlidingRequiredIndice(int inIndex);
    void Clear() { _slidingRequiredIndice.clear(); }

private:
    bool CheckHasSlidableBlock(int inIndex, const BlockRemovalInfo& inInfo) const;

    /// A cell may be there more than once.
    std::vector<int> _slidingRequiredIndice;
};
