#pragma once
#include "puzzle/cells/TypeMap.h"
#include "puzzle/rules/BlockRemovalInfo.h"

/// Looks for a match through one cell. It is no flood fill: the cell where the search starts decides which
/// kind of match is found, and on which of its cells the special block is made.
class MatchFindAlgorithm {
public:
    /// On a map, or on the board in play when there is none. Taken cells belong to matches found before.
    MatchFindAlgorithm(const TypeMap* inTypes, const CellSet& inTaken) : _blockTypes(inTypes), _taken(inTaken)
    {
    }
    std::optional<BlockRemovalInfo> Find(int inIndex);

private:
    /// What is seen from one cell.
    struct MatchInfo;

    MatchInfo LookAround(int inIndex) const;
    MatchInfo LookAlong(const MatchInfo& inCenter, int inSide) const;
    void AddSquare(MatchInfo& ioCenter) const;
    void AddCrossing(MatchInfo& ioCenter) const;
    static BlockRemovalInfo CreateRemovalInfo(const MatchInfo& inMatch);
    bool IsLike(int inIndex) const;
    int GetTypeAt(int inIndex) const;

    const TypeMap* _blockTypes;
    const CellSet& _taken;
    int _srcType = -1;
};
