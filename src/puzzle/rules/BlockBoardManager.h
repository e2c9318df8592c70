#pragma once
#include "puzzle/rules/HintFinder.h"

/// Makes the first board of a stage: no match is ready, and there is a move. It also keeps the finders that
/// the rest of the stage asks for matches and moves.
class BlockBoardManager {
public:
    static BlockBoardManager& It();

    /// Makes the first board of the current level.
    void Init();
    /// Makes one that may match and need not have a move: with a butterfly on its first free cell.
    void SetStep3Process(TypeMap& outTypes);
    void Clear();

    /// The first board, kept for the whole stage; -1 where no block stands.
    TypeMap InitialBlockMap = NO_BLOCKS;
    bool HasWoodBlockOnInitial() const;
    bool HasBlockOnInitial(int inType) const { return std::ranges::count(InitialBlockMap, inType) > 0; }
    /// The level leaves the cell empty, and no move was made yet.
    bool IsInitialEmptyPosition(int inIndex) const;

    ::MatchFinder MatchFinder;
    ::HintFinder HintFinder;
    /// What the swap of two cells sets off; with -1 for both, every match on the board.
    std::vector<BlockRemovalInfo> GetMatchedBlockInfos(int lhs, int rhs)
    {
        return MatchFinder.GetMatchedBlockInfo(lhs, rhs);
    }
    /// The matches through these cells.
    std::vector<BlockRemovalInfo> GetMatchedBlockInfos(const std::vector<int>& inIndice)
    {
        return MatchFinder.GetMatchedBlockInfo(inIndice);
    }
    /// The match through a cell, if it has one. No cell is part of two until they are forgotten.
    std::optional<BlockRemovalInfo> CreateMatchedBlockInfoAt(int inIndex)
    {
        return MatchFinder.Find(inIndex);
    }
    void ClearMatchedBlockIndice() { MatchFinder.ClearMatchedIndice(); }
    /// Whether the board in play has a move left, which then is the hint.
    bool CheckMatchingBlockExist();

    /// Lets inFill draw the map until no match is ready and there is a move, which then is the hint; false
    /// when none comes up. Cells up to `MatchFinder.LastSuccessInitIndex` are good and have to stay: after a
    /// draw without a move they are fewer than inMostKept.
    bool MakePlayable(const TypeMap& inTypes, const std::function<void()>& inFill, int inMostKept);

    /// Spawners also bring blocks to cells that became usable during the stage.
    void FillEmptyPosition();
    bool EmptyPositionExist() const;

    static int GetBlockTypeByRandom(const std::vector<int>& inTypes);

private:
    /// Cells whose block is not left to chance.
    using Exceptions = std::vector<std::pair<int, int>>;

    void FillWithHelp(TypeMap& outTypes);
    bool TryToFill(TypeMap& outTypes, int inStep, const Exceptions& inExceptions);
    void Fill(TypeMap& ioTypes, const Exceptions& inExceptions) const;
    void BreakUpMatches(TypeMap& ioTypes);

    static constexpr TypeMap NO_BLOCKS = [] {
        TypeMap types;
        types.fill(-1);
        return types;
    }();
};
