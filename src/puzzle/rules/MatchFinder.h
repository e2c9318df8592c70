#pragma once
#include "puzzle/cells/TypeMap.h"
#include "puzzle/rules/BlockRemovalInfo.h"

/// Finds matches on the board in play and on type maps. It remembers the cells of the matches it found: no
/// cell is part of two, until they are forgotten.
class MatchFinder {
public:
    /// The match through a cell, on a map or on the board in play.
    std::optional<BlockRemovalInfo> Find(int inIndex, const TypeMap* inTypes = nullptr);

    /// What the swap of two cells sets off: matches, and special blocks that fire. With -1 for both, every
    /// match on the board.
    std::vector<BlockRemovalInfo> GetMatchedBlockInfo(int lhs, int rhs);
    /// The matches through these cells.
    std::vector<BlockRemovalInfo> GetMatchedBlockInfo(const std::vector<int>& inIndice);

    /// Whether the map holds a match beyond the kept prefix, which then ends before the first matched cell.
    bool HasMatchedBlockWithTypes(const TypeMap& inTypes);
    /// The last cell of the prefix that making and shuffling boards keeps from one try to the next; -1 when
    /// it is empty.
    int LastSuccessInitIndex = -1;

    void ClearMatchedIndice() { _checkedIndice.reset(); }

private:
    std::optional<BlockRemovalInfo> GetMatchedBlockInfoBySwapAt(int inIndex, int inPartner);

    CellSet _checkedIndice;
};
