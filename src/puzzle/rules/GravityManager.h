#pragma once
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/TypeMap.h"

/// Directions in the frame of a cell's gravity.
namespace ERelativeDirection {
enum : int { STRAIGHT = 4, DIAGONAL_FIRST = 5, DIAGONAL_SECOND = 3 };
}

/// Which way blocks fall on each cell, and from where each cell is fed.
class GravityManager {
public:
    static GravityManager& It();

    /// Takes the gravity of the current level.
    void Init();
    /// To be called when gravity or the ground changes.
    void UpdateTable();

    /// Of a cell or a spawner; -1 when there is neither.
    int GetGravityAt(int inIndex) const;
    /// Blocks fall down everywhere.
    bool HasNormalGravityDirection() const
    {
        return std::ranges::count(_gravity, EDirection::BOTTOM) == CELL_COUNT;
    }
    /// Shows in the tables from the next `UpdateTable` on.
    void SetGravityAt(int inIndex, int inGravity) { _gravity[inIndex] = inGravity; }

    /// The cell that a block falls into next; -1 when there is none.
    int GetNextIndex(int inIndex, int inRelativeDirection = ERelativeDirection::STRAIGHT) const;
    static int GetMovingDirection(int inGravity, int inRelativeDirection);
    /// Of a step from a spawner, to a neighbour, or into a warp outside the board.
    static int GetMovingDirectionByIndex(int inFrom, int inTo);

    /// Whether gravity and spawners let a block slide from one position into a cell.
    bool CanSlideTo(int inFrom, int inTo) const;
    /// The cells and spawners that feed a cell. Refilling sorts and thins the list itself; `UpdateTable`
    /// restores it.
    std::vector<int>& GetAdjacentSlidableIndice(int inIndex) { return _feeders.at(inIndex); }
    const std::vector<int>& GetIndiceSlidableTo(int inIndex) const { return _feeders.at(inIndex); }
    /// The one that feeds it straight on; -1 when there is none.
    int GetSlidableIndexDirectly(int inIndex) const { return _directFeeder.at(inIndex); }

    /// Puts emptied cells into the order in which they are refilled.
    void Sort(std::vector<int>& ioIndice) const;

private:
    struct Emptied;
    int FindDirectFeeder(int inIndex) const;
    Emptied Examine(int inIndex, const CellSet& inEmptied) const;

    std::array<int, CELL_COUNT> _gravity = {};
    std::array<std::vector<int>, CELL_COUNT> _feeders;
    std::array<int, CELL_COUNT> _directFeeder = {};
};
