#pragma once
#include "puzzle/rules/MatchFinder.h"

/// A move to suggest: a swap, or a special block to fire.
struct HintInfo {
    /// -1 when there is no move.
    int TargetIndex = -1;
    /// The neighbour to swap it with; -1 for a special block.
    int IndexToSwap = -1;
    bool IsSpecialBlock = false;
    /// The cells of the match that stay where they are.
    std::vector<int> MatchIndice;
    /// Of `EBlockRemovalType`.
    int BlockRemovalType = 0;

    void SetInfo(int inTargetIndex, int inIndexToSwap, const std::vector<int>& inMatchIndice);
    /// Unless it is the cell to swap with.
    void SetMatchIndex(int inIndex);
    void SetSpecialBlockInfo(int inIndex);
    /// In either order.
    bool IsSameTarget(int lhs, int rhs) const
    {
        return std::minmax(lhs, rhs) == std::minmax(TargetIndex, IndexToSwap);
    }
};

/// Finds the best move on a type map: the swap with the match of the highest kind, or a special block that
/// can fire.
class HintFinder {
public:
    /// Whether there is a move, which then is the hint.
    bool FindHintBlocks(TypeMap inTypes);

    const ::HintInfo& HintInfo() const { return _hintInfo; }
    /// There was no other move.
    bool IsUniqueHint() const { return _isUniqueHint; }
    /// The tutorial has moves of its own.
    void SetHintInfo(::HintInfo inInfo, bool isUniqueHint);
    /// One cell is marked; two become the swap of the hint.
    void SetTutoBlockHint(const std::vector<int>& inIndice);

    /// Marks a cell; with -1 the first that holds a special block.
    void SetSpecialBlockHint(int inIndex);
    const std::vector<int>& HintIndice() const { return _hintIndice; }
    /// Forgets the marked cells. The hint stays until the next search.
    void ClearHint() { _hintIndice.clear(); }
    void Clear();

private:
    std::optional<BlockRemovalInfo> TrySwap(TypeMap& ioTypes, int inIndex, int inNeighbour);
    bool SetSpecialBlockAsLastResort(const TypeMap& inTypes);

    ::HintInfo _hintInfo;
    std::vector<int> _hintIndice;
    MatchFinder _matchFinder;
    bool _isUniqueHint = false;
};
