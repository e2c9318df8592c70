/*
 * Turns cell numbers into neighbours, lines, blasts and distances by row and column arithmetic,
 * keeping nothing between calls. Single steps read the STEPS table and answer -1, or a spawner's
 * number, where the board ends. Lines and blasts go through AddRow and AddColumn, which clip to
 * the board and pass each cell to Add, where duplicates and excluded cells drop out. A blast that
 * has a range test reads the same table there as for its list of cells, so the two agree.
 */
#include "puzzle/cells/IndexUtil.h"
#include "base/Lists.h"
#include "base/Log.h"
#include "foundation/helpers/RandomUtil.h"
#include "puzzle/cells/BoardSize.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EDirection.h"
#include <numbers>
#include <numeric>

namespace {
// Indexed by direction, clockwise from the top: even entries are the main directions, odd ones the
// diagonals. GetPlantIndexAt halves the direction and depends on this order too.
constexpr struct {
    int row, column;
} STEPS[EDirection::COUNT] = {{-1, 0}, {-1, 1}, {0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}};

bool IsOnBoard(int inIndex)
{
    return inIndex >= 0 && inIndex < BoardSize::BLOCK_TOTAL;
}

/// The spawner outside the board beside a cell of its edge.
int GetPlantIndexAt(int inIndex, int inEdge)
{
    // The main directions 0, 2, 4 and 6 become sides 1 to 4: the right edge, 2, of cell 21 leads
    // to 21 + 1000 * 2 = 2021.
    return inIndex + IndexUtil::PLANT_INDEX_DELTA * (inEdge / 2 + 1);
}

void Add(int inIndex, IndexUtil::Indice& outResult, const IndexUtil::Indice& inExclude)
{
    if (!Lists::Has(inExclude, inIndex))
        Lists::AddOnce(outResult, inIndex);
}

/// How far a line reaches to each side when it is so many cells long.
int GetReach(int inCount)
{
    // The half is rounded down and the cell itself comes on top, so 4 and 5 both reach two cells
    // to each side. Below 1 the reach exceeds every row and column, which takes in the whole line.
    return inCount < 1 ? BoardSize::BLOCK_TOTAL : inCount / 2;
}
} // namespace

int IndexUtil::GetIndexByDirection(int inIndex, int inDirection)
{
    // Division rounds towards zero, so without this test -1 would pass for row 0, and a step to
    // the right would give cell 0.
    if (inIndex < 0 || inDirection < 0 || inDirection >= EDirection::COUNT)
        return -1;
    const auto step = STEPS[inDirection];
    const int row = inIndex / BoardSize::COL_COUNT, column = inIndex % BoardSize::COL_COUNT;
    // Only the edge that the step heads for is tested, so that spawners outside the board can be stepped
    // from.
    if ((step.row < 0 && row == 0) || (step.row > 0 && row >= BoardSize::ROW_COUNT - 1) ||
        (step.column < 0 && column == 0) || (step.column > 0 && column == BoardSize::COL_COUNT - 1))
        return -1;
    // With 11 columns, spawner 1005 stepping right gives 1006, the spawner above the next cell;
    // stepping down it gives -1, as its row counts as beyond the last.
    return inIndex + step.row * BoardSize::COL_COUNT + step.column;
}

int IndexUtil::GetSideIndex(int inIndex, int inDirection, int inDistance)
{
    if (!EDirectionUtil::IsMainDirection(inDirection))
        return -1;
    const auto step = STEPS[inDirection];
    const int index = inIndex + (step.row * BoardSize::COL_COUNT + step.column) * inDistance;
    // A sideways jump can land on the board but in another row: with 11 columns, three to the
    // right of cell 9 is 12, one row down, and so -1. A vertical jump keeps its column and needs
    // the board test alone.
    return IsOnBoard(index) && (step.column == 0 || IsSameRow(inIndex, index)) ? index : -1;
}

int IndexUtil::GetIndexByDirectionIncludingPlant(int inIndex, int inDirection)
{
    const int next = GetIndexByDirection(inIndex, inDirection);
    // From a cell, a main direction that leaves the board gives the spawner there, while a
    // diagonal that leaves it stays -1.
    if (IsOnBoard(inIndex))
        return next == -1 && EDirectionUtil::IsMainDirection(inDirection)
                   ? GetPlantIndexAt(inIndex, inDirection)
                   : next;
    // Undoes GetPlantIndexAt: 1005 / 1000 is side 1, so edge 0, the top. The step straight back,
    // downwards here, leads to cell 1005 % 1000 = 5; other steps keep what GetIndexByDirection
    // found.
    const int edge = (inIndex / PLANT_INDEX_DELTA - 1) * 2;
    return edge >= 0 && edge < EDirection::COUNT && EDirectionUtil::IsOpposite(edge, inDirection)
               ? inIndex % PLANT_INDEX_DELTA
               : next;
}

int IndexUtil::GetPlantIndexByDirection(int inCradleIndex, int inDirection)
{
    // End point directions are the plain ones shifted by END_POINT_DELTA, so the shift comes off
    // before the direction is tested.
    const int direction = EDirectionUtil::IsEndPointDirection(inDirection)
                              ? inDirection - EDirection::END_POINT_DELTA
                              : inDirection;
    if (!EDirectionUtil::IsMainDirection(direction)) {
        Log::Error("IndexUtil::GetPlantIndexByDirection] direction is not defined");
        return -1;
    }
    const int from = EDirectionUtil::GetOppositeDirection(direction);
    // Looks one step against the movement. For blocks going down into cell 16 on 11 columns that
    // is cell 5; above cell 5 there is none, so the answer is spawner 1005.
    const int index = GetSideIndex(inCradleIndex, from, 1);
    return index == -1 ? GetPlantIndexAt(inCradleIndex, from) : index;
}

bool IndexUtil::IsSameRow(int lhs, int rhs)
{
    // Both must be on the board, since -1 / COL_COUNT is 0 and would otherwise pass for the top
    // row.
    return IsOnBoard(lhs) && IsOnBoard(rhs) && lhs / BoardSize::COL_COUNT == rhs / BoardSize::COL_COUNT;
}

bool IndexUtil::IsCrossAdjacentIndex(int lhs, int rhs)
{
    const int difference = std::abs(lhs - rhs);
    // Numbers that differ by 1 can lie in different rows, as 10 and 11 do on 11 columns. The
    // vertical case doesn't ask for the board; IsOnCross4Index adds that.
    return difference == BoardSize::COL_COUNT || (difference == 1 && IsSameRow(lhs, rhs));
}

bool IndexUtil::IsOnCross4Index(int inSrcIndex, int inDstIndex)
{
    return IsOnBoard(inSrcIndex) && IsOnBoard(inDstIndex) && IsCrossAdjacentIndex(inSrcIndex, inDstIndex);
}

int IndexUtil::GetEdgePosition(int inIndex)
{
    if (IsOnBoard(inIndex))
        for (const int edge : {EDirection::TOP, EDirection::BOTTOM, EDirection::LEFT, EDirection::RIGHT})
            if (GetIndexByDirection(inIndex, edge) == -1)
                return edge;
    return EDirection::NONE;
}

bool IndexUtil::IsEdgeIndex(int inIndex)
{
    return GetEdgePosition(inIndex) != EDirection::NONE;
}

bool IndexUtil::IsApexIndex(int inIndex)
{
    const int last = BoardSize::BLOCK_TOTAL - 1, lastOfRow = BoardSize::COL_COUNT - 1;
    return inIndex == 0 || inIndex == lastOfRow || inIndex == last - lastOfRow || inIndex == last;
}

// ---- Lines and shapes

namespace {
void AddRow(int inIndex, int inReach, bool includeItself, IndexUtil::Indice& outResult,
            const IndexUtil::Indice& inExclude)
{
    // AddShape relies on this: the rows of a blast above or below the board arrive with an index
    // outside it and add nothing.
    if (!IsOnBoard(inIndex))
        return;
    const int column = inIndex % BoardSize::COL_COUNT;
    // Clipping by column keeps the line in its row: column 9 with reach 3 on 11 columns gives
    // columns 6 to 10.
    const int last = std::min(column + inReach, BoardSize::COL_COUNT - 1);
    for (int i = std::max(column - inReach, 0); i <= last; ++i)
        if (i != column || includeItself)
            Add(inIndex - column + i, outResult, inExclude);
}

void AddColumn(int inIndex, int inReach, bool includeItself, IndexUtil::Indice& outResult,
               const IndexUtil::Indice& inExclude)
{
    if (!IsOnBoard(inIndex))
        return;
    const int row = inIndex / BoardSize::COL_COUNT;
    const int last = std::min(row + inReach, BoardSize::ROW_COUNT - 1);
    for (int i = std::max(row - inReach, 0); i <= last; ++i)
        if (i != row || includeItself)
            Add(inIndex + (i - row) * BoardSize::COL_COUNT, outResult, inExclude);
}

/// How far a blast reaches to each side: in its own row, then one row further up and down, and so on.
using Shape = std::span<const int>;
// Five cells in its own row, five in each row beside it and three in each outer one: 5 + 2 * 5 + 2
// * 3 = 21.
constexpr int CIRCLE[] = {2, 2, 1};
constexpr int CIRCLE_LV2[] = {3, 3, 2, 1};
constexpr int HYPER_CIRCLE[] = {3, 3, 3, 2};
constexpr int SUPER_CIRCLE[] = {4, 4, 4, 4, 3};

void AddShape(Shape inShape, int inIndex, IndexUtil::Indice& outResult, const IndexUtil::Indice& inExclude,
              bool includeItself)
{
    const int furthest = int(inShape.size()) - 1;
    // The largest row is the lowest on the board, hence the order from the bottom up. The table
    // holds half of the shape and abs mirrors it. includeItself matters in row 0 alone; in the
    // other rows the middle column belongs to the blast.
    for (int row = furthest; row >= -furthest; --row)
        AddRow(inIndex + row * BoardSize::COL_COUNT, inShape[std::abs(row)], row != 0 || includeItself,
               outResult, inExclude);
}

struct Distance {
    int rows, columns;
};
Distance GetDistance(int inAIndex, int inBIndex)
{
    return {std::abs(inAIndex / BoardSize::COL_COUNT - inBIndex / BoardSize::COL_COUNT),
            std::abs(inAIndex % BoardSize::COL_COUNT - inBIndex % BoardSize::COL_COUNT)};
}

bool IsInShape(Shape inShape, int inSrcIndex, int inDstIndex)
{
    if (!IsOnBoard(inSrcIndex) || !IsOnBoard(inDstIndex))
        return inSrcIndex == inDstIndex;
    const auto [rows, columns] = GetDistance(inSrcIndex, inDstIndex);
    // The row count is tested first because it guards the lookup. Two rows and two columns away is
    // outside CIRCLE, whose entry for row 2 is 1.
    return rows < int(inShape.size()) && columns <= inShape[rows];
}
} // namespace

void IndexUtil::GetHorizontalBlockIndice(int inIndex, int inCount, bool includeItself, Indice& outResult,
                                         const Indice& inExclude)
{
    AddRow(inIndex, GetReach(inCount), includeItself, outResult, inExclude);
}

void IndexUtil::GetVerticalBlockIndice(int inIndex, int inCount, bool includeItself, Indice& outResult,
                                       const Indice& inExclude)
{
    AddColumn(inIndex, GetReach(inCount), includeItself, outResult, inExclude);
}

bool IndexUtil::IsOnHorizontalRange(int inSrcIndex, int inDstIndex, int inCount)
{
    return IsSameRow(inSrcIndex, inDstIndex) && std::abs(inSrcIndex - inDstIndex) <= GetReach(inCount);
}

bool IndexUtil::IsOnVerticalRange(int inSrcIndex, int inDstIndex, int inCount)
{
    if (!IsOnBoard(inSrcIndex) || !IsOnBoard(inDstIndex))
        return false;
    const auto [rows, columns] = GetDistance(inSrcIndex, inDstIndex);
    return columns == 0 && rows <= GetReach(inCount);
}

void IndexUtil::GetCrossAllIndice(int inIndex, Indice& outResult, const Indice& inExclude)
{
    GetVerticalBlockIndice(inIndex, 0, true, outResult, inExclude);
    GetHorizontalBlockIndice(inIndex, 0, true, outResult, inExclude);
}

void IndexUtil::GetCross4Indice(int inIndex, Indice& outResult, const Indice& inExclude, bool includeItself)
{
    // Unlike all others the cell itself is listed again when it is there already.
    if (includeItself && !Lists::Has(inExclude, inIndex))
        outResult.push_back(inIndex);
    for (const int direction : {EDirection::TOP, EDirection::RIGHT, EDirection::BOTTOM, EDirection::LEFT})
        if (const int index = GetIndexByDirection(inIndex, direction); index != -1)
            Add(index, outResult, inExclude);
}

IndexUtil::Indice IndexUtil::GetCrossIndice(int inIndex, bool includeItself, int inDiff)
{
    Indice result;
    if (includeItself)
        result.push_back(inIndex);
    // inDiff is already the reach to each side and isn't halved as inCount is: 2 gives up to four
    // cells in the row and four in the column.
    const int reach = inDiff == -1 ? BoardSize::BLOCK_TOTAL : inDiff;
    AddRow(inIndex, reach, false, result, {});
    AddColumn(inIndex, reach, false, result, {});
    return result;
}

IndexUtil::Indice IndexUtil::GetAdjacentIndice(int inIndex)
{
    Indice result;
    // From a cell each main direction gives an entry, a spawner where the board ends, but
    // diagonals beyond the board are left out. Corner 0 on 11 columns gives 1000, 4000, 1, 11 and
    // 12.
    for (const int direction : {EDirection::TOP, EDirection::LEFT, EDirection::RIGHT, EDirection::BOTTOM})
        result.push_back(GetIndexByDirectionIncludingPlant(inIndex, direction));
    for (const int direction :
         {EDirection::TOP_RIGHT, EDirection::BOTTOM_RIGHT, EDirection::BOTTOM_LEFT, EDirection::TOP_LEFT})
        if (const int index = GetIndexByDirection(inIndex, direction); index != -1)
            result.push_back(index);
    return result;
}

void IndexUtil::GetCircleIndice(int inIndex, Indice& outResult, const Indice& inExclude, bool includeItself)
{
    AddShape(CIRCLE, inIndex, outResult, inExclude, includeItself);
}
void IndexUtil::GetCircleBlockIndiceLv2(int inIndex, Indice& outResult, const Indice& inExclude,
                                        bool includeItself)
{
    AddShape(CIRCLE_LV2, inIndex, outResult, inExclude, includeItself);
}
void IndexUtil::GetHyperCircleBlockIndice(int inIndex, Indice& outResult, const Indice& inExclude,
                                          bool includeItself)
{
    AddShape(HYPER_CIRCLE, inIndex, outResult, inExclude, includeItself);
}
void IndexUtil::GetSuperCircleBlockIndice(int inIndex, Indice& outResult, const Indice& inExclude,
                                          bool includeItself)
{
    AddShape(SUPER_CIRCLE, inIndex, outResult, inExclude, includeItself);
}

bool IndexUtil::IsOnCircleRange(int inSrcIndex, int inDstIndex)
{
    return IsInShape(CIRCLE, inSrcIndex, inDstIndex);
}
bool IndexUtil::IsOnHyperCircleRange(int inSrcIndex, int inDstIndex)
{
    return IsInShape(HYPER_CIRCLE, inSrcIndex, inDstIndex);
}
bool IndexUtil::IsOnSuperCircleRange(int inSrcIndex, int inDstIndex)
{
    return IsInShape(SUPER_CIRCLE, inSrcIndex, inDstIndex);
}

// ---- Lists

IndexUtil::Indice IndexUtil::GetIndiceList(int inFrom, int inTo)
{
    // A negative size would turn into a huge unsigned one, so a range that runs backwards gives an
    // empty list. From 3 to 6 gives 3, 4 and 5.
    Indice indice(std::max(0, inTo - inFrom));
    std::iota(indice.begin(), indice.end(), inFrom);
    return indice;
}

int IndexUtil::RemoveRandomItem(Indice& ioList)
{
    return RandomUtil::RemoveOneItemByRandom(ioList);
}

int IndexUtil::GetDuplicateItemCount(const Indice& inIndice, int inIndex)
{
    return int(std::ranges::count(inIndice, inIndex));
}

void IndexUtil::AddIndexProvidedSameRow(int lhs, int rhs, Indice& outResult)
{
    if (lhs / BoardSize::COL_COUNT == rhs / BoardSize::COL_COUNT)
        Lists::AddOnce(outResult, lhs);
}

// ---- Measures

float IndexUtil::GetDistanceBetween(int inSrcIndex, int inDstIndex)
{
    return (Coordinate::ToBlockPosition(inDstIndex) - Coordinate::ToBlockPosition(inSrcIndex)).Length();
}

float IndexUtil::GetAngleBetween(int inSrcIndex, int inDstIndex)
{
    const Vec2 way = Coordinate::ToBlockPosition(inDstIndex) - Coordinate::ToBlockPosition(inSrcIndex);
    // atan2 gives -180 to 180 degrees; the negative half is turned once round, so that -90 becomes
    // 270.
    const float degrees = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
    return degrees < 0 ? degrees + 360 : degrees;
}

int IndexUtil::GetCrossDistance(int inSrcIndex, int inDstIndex)
{
    // Each shape contains the one before, so the tests must go from the smallest to the largest
    // for the first hit to be the nearest ring. A diagonal neighbour isn't on the cross and gets
    // 1.
    return inSrcIndex == inDstIndex || IsOnCross4Index(inSrcIndex, inDstIndex) ? 0
           : IsOnCircleRange(inSrcIndex, inDstIndex)                           ? 1
           : IsOnHyperCircleRange(inSrcIndex, inDstIndex)                      ? 2
           : IsOnSuperCircleRange(inSrcIndex, inDstIndex)                      ? 3
                                                                               : 4;
}

int IndexUtil::GetRectDistance(int inSrcIndex, int inTargetIndex)
{
    // Two rows and three columns apart gives 3 - 1 = 2. The cell itself would give -1, hence the
    // floor at 0.
    const auto [rows, columns] = GetDistance(inSrcIndex, inTargetIndex);
    return std::max(0, std::max(rows, columns) - 1);
}

float IndexUtil::GetLTRemovalDistance(int inSrcIndex, int inDstIndex)
{
    // The eight cells around, on the board of 11 columns that these blocks are made for.
    const int difference = std::abs(inSrcIndex - inDstIndex);
    return difference == 1 || (difference >= 10 && difference <= 12) ? 0.1f : 0.15f;
}
