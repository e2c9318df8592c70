#pragma once
#include "base/Common.h"

/// All arithmetic on cell indices. A cell is row * COL_COUNT + column, row 0 at the top; -1 is no cell. A
/// spawner outside the board next to a cell is cell + 1000 * side: 1 top, 2 right, 3 bottom, 4 left.
///
/// What gives several cells adds them to a list, never one that is there already, nor one of those to leave
/// out.
namespace IndexUtil {
/// From a cell to the spawner beyond its upper side; the other sides lie at its multiples.
inline constexpr int PLANT_INDEX_DELTA = 1000;

using Indice = std::vector<int>;

// ---- Single cells

/// The neighbour in one of the eight directions, or -1.
int GetIndexByDirection(int inIndex, int inDirection);
/// The cell so many steps away in one of the four main directions, or -1.
int GetSideIndex(int inIndex, int inDirection, int inDistance);
/// The neighbour, which may be a spawner outside the board; back from such a spawner it is its cell.
int GetIndexByDirectionIncludingPlant(int inIndex, int inDirection);
/// Where blocks that move in this direction come from before they reach the cell: a cell, or a spawner
/// outside.
int GetPlantIndexByDirection(int inCradleIndex, int inDirection);

/// Row and column, on a board of any width.
constexpr std::pair<int, int> IndexTo2DIndex(int inIndex, int inColCount)
{
    return {inIndex / inColCount, inIndex % inColCount};
}
bool IsSameRow(int lhs, int rhs);
bool IsCrossAdjacentIndex(int lhs, int rhs);
bool IsOnCross4Index(int inSrcIndex, int inDstIndex);
/// The edge of the board that the cell lies on, as a direction, or -1. Corners count as top and bottom.
int GetEdgePosition(int inIndex);
bool IsEdgeIndex(int inIndex);
bool IsApexIndex(int inIndex);

// ---- Lines and shapes

/// The cells of the row up to half of inCount to each side, from the left; below 1 the whole row.
void GetHorizontalBlockIndice(int inIndex, int inCount, bool includeItself, Indice& outResult,
                              const Indice& inExclude = {});
/// The cells of the column up to half of inCount up and down, from the top; below 1 the whole column.
void GetVerticalBlockIndice(int inIndex, int inCount, bool includeItself, Indice& outResult,
                            const Indice& inExclude = {});
bool IsOnHorizontalRange(int inSrcIndex, int inDstIndex, int inCount);
bool IsOnVerticalRange(int inSrcIndex, int inDstIndex, int inCount);

/// The whole column and then the whole row, with the cell itself.
void GetCrossAllIndice(int inIndex, Indice& outResult, const Indice& inExclude = {});
/// The cell itself, if asked for, then its neighbours above, right, below and left.
void GetCross4Indice(int inIndex, Indice& outResult, const Indice& inExclude = {},
                     bool includeItself = false);
/// The cell itself, if asked for, then its row and its column up to inDiff cells away; -1 for all of them.
Indice GetCrossIndice(int inIndex, bool includeItself, int inDiff = -1);
/// The eight positions around a cell, spawners outside the board among them.
Indice GetAdjacentIndice(int inIndex);

// Blasts, from the lowest row up.

/// 21 cells on an open board.
void GetCircleIndice(int inIndex, Indice& outResult, const Indice& inExclude = {},
                     bool includeItself = false);
/// 37 cells.
void GetCircleBlockIndiceLv2(int inIndex, Indice& outResult, const Indice& inExclude = {},
                             bool includeItself = false);
/// 45 cells.
void GetHyperCircleBlockIndice(int inIndex, Indice& outResult, const Indice& inExclude = {},
                               bool includeItself = false);
/// 77 cells.
void GetSuperCircleBlockIndice(int inIndex, Indice& outResult, const Indice& inExclude = {},
                               bool includeItself = false);
bool IsOnCircleRange(int inSrcIndex, int inDstIndex);
bool IsOnHyperCircleRange(int inSrcIndex, int inDstIndex);
bool IsOnSuperCircleRange(int inSrcIndex, int inDstIndex);

// ---- Lists

/// From one up to before the other.
Indice GetIndiceList(int inFrom, int inTo);
/// Takes one out of a list that isn't empty.
int RemoveRandomItem(Indice& ioList);
int GetDuplicateItemCount(const Indice& inIndice, int inIndex);
void AddIndexProvidedSameRow(int lhs, int rhs, Indice& outResult);

// ---- Measures

/// Between the centres, in board units.
float GetDistanceBetween(int inSrcIndex, int inDstIndex);
/// In degrees, counter-clockwise from the right.
float GetAngleBetween(int inSrcIndex, int inDstIndex);
/// 0 for a neighbour, 1 inside the circle, 2 inside the hyper circle, 3 inside the super circle, else 4.
int GetCrossDistance(int inSrcIndex, int inDstIndex);
/// Rings of squares: 0 for the eight cells around.
int GetRectDistance(int inSrcIndex, int inTargetIndex);
/// Seconds until the blast of an L or T block reaches a cell.
float GetLTRemovalDistance(int inSrcIndex, int inDstIndex);
} // namespace IndexUtil
