#pragma once
#include "puzzle/objects/goals/PopcornBlock.h"

/// Chooses where popcorn lands, so that no two machines aim at one cell.
class PopcornManager {
public:
    static PopcornManager& It();
    void Clear() { _reservedIndice.clear(); }

    /// Throws so many from a cell, and calls back for each.
    void CreatePopcorn(int inIndex, int inCount, PopcornBlock::OnPopcornCreated onCreated);
    /// By chance; fewer when there are no more.
    std::vector<int> GetTargetIndice(int inCount) const;
    /// True when popcorn may land there: on a colour, or on an empty cell.
    bool CheckInvalidTarget(int inIndex) const;

    bool IsPopcornReservedIndex(int inIndex) const;
    void OnArrived(int inIndex) { std::erase(_reservedIndice, inIndex); }

private:
    std::vector<int> _reservedIndice;
};
