#include "puzzle/rules/GravityManager.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/level/StageData.h"
#include "puzzle/rules/BlockPlantManager.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/InsertionSort.h"
#include "puzzle/rules/UnslidableBlockManager.h"

GravityManager& GravityManager::It()
{
    static GravityManager manager;
    return manager;
}

void GravityManager::Init()
{
    const StageData& level = StageDataManager::It().StageData;
    for (int index = 0; index < CELL_COUNT; ++index)
        _gravity[index] = level.GetGravityDataAt(index);
    UpdateTable();
}

void GravityManager::UpdateTable()
{
    for (int index = 0; index < CELL_COUNT; ++index) {
        _feeders[index] = IndexUtil::GetAdjacentIndice(index);
        std::erase_if(_feeders[index], [&](int feeder) { return !CanSlideTo(feeder, index); });
        _directFeeder[index] = FindDirectFeeder(index);
    }
}

int GravityManager::FindDirectFeeder(int inIndex) const
{
    const std::vector<int>& feeders = _feeders[inIndex];
    for (int feeder : feeders)
        if (IndexUtil::IsCrossAdjacentIndex(feeder, inIndex))
            return feeder;
    // Else a spawner that feeds the cell from the side, but only where others feed it as well.
    if (feeders.size() > 1)
        for (int feeder : feeders)
            if (BlockPlantManager::It().IsBlockPlantPosition(feeder))
                return feeder;
    return -1;
}

int GravityManager::GetGravityAt(int inIndex) const
{
    if (BlockPlantManager::IsExternalPlantIndex(inIndex))
        return BlockPlantManager::It().GetGravityDirectionAt(inIndex);
    return IsCell(inIndex) ? _gravity[inIndex] : EDirection::NONE;
}

int GravityManager::GetNextIndex(int inIndex, int inRelativeDirection) const
{
    const int gravity = GetGravityAt(inIndex);
    // Blocks rest where a path of gravity ends.
    if (EDirection4Util::ConvertEDirectionToEDirection4(gravity) == EDirection4::NOT_DEFINED)
        return -1;
    return IndexUtil::GetIndexByDirection(inIndex, GetMovingDirection(gravity, inRelativeDirection));
}

int GravityManager::GetMovingDirection(int inGravity, int inRelativeDirection)
{
    return (inGravity + inRelativeDirection + EDirection::COUNT - ERelativeDirection::STRAIGHT) %
           EDirection::COUNT;
}

int GravityManager::GetMovingDirectionByIndex(int inFrom, int inTo)
{
    if (BlockPlantManager::IsExternalPlantIndex(inFrom))
        return BlockPlantManager::GetExternalDefaultGravity(inFrom);
    if (BlockPlantManager::IsExternalPlantIndex(inTo))
        return EDirectionUtil::GetOppositeDirection(BlockPlantManager::GetExternalDefaultGravity(inTo));
    return EDirectionUtil::GetDirectionAToB(inFrom, inTo);
}

bool GravityManager::CanSlideTo(int inFrom, int inTo) const
{
    const BoardTileManager& tiles = BoardTileManager::It();
    if (!tiles.IsBlockPlaceablePosition(inTo))
        return false;
    if (!tiles.IsBlockPlaceablePosition(inFrom))
        return BlockPlantManager::It().CanSlideTo(inFrom, inTo);

    const int from = _gravity[inFrom];
    const int to = _gravity[inTo];
    if (inTo == IndexUtil::GetIndexByDirection(inFrom, from))
        return true;
    if (inTo != IndexUtil::GetIndexByDirection(inFrom, (from + 1) % EDirection::COUNT) &&
        inTo != IndexUtil::GetIndexByDirection(inFrom, (from + EDirection::COUNT - 1) % EDirection::COUNT))
        return false;
    // Diagonally only within the same stream, or into the end of one.
    return EDirectionUtil::IsEndPointDirection(to) ? EDirectionUtil::IsMatchEndPoint(from, to, true)
                                                   : from == to;
}

/// What decides when an emptied cell is refilled.
struct GravityManager::Emptied {
    int index;
    int feeder = -1;
    /// What keeps the first feeder from giving a block at once: more is worse.
    enum { FREE, BLOCKED, EMPTIED_TOO, NO_FEEDER } hindrance = FREE;
    /// The nearest place upstream where fresh blocks come from, -1 for none, and the steps to it.
    int source = -1;
    int steps = 0;

    bool IsBefore(const Emptied& inOther) const
    {
        if (hindrance != inOther.hindrance || hindrance != FREE)
            return hindrance < inOther.hindrance;
        if (feeder == inOther.feeder)
            for (const Emptied* each : {this, &inOther})
                if (IndexUtil::IsCrossAdjacentIndex(feeder, each->index))
                    return each == this;
        if ((source == -1) != (inOther.source == -1))
            return source != -1;
        if (source == -1)
            return steps > inOther.steps;
        return std::pair(steps, index) < std::pair(inOther.steps, inOther.index);
    }
};

void GravityManager::Sort(std::vector<int>& ioIndice) const
{
    CellSet emptied;
    for (int index : ioIndice)
        emptied.set(index);
    std::vector<Emptied> cells;
    cells.reserve(ioIndice.size());
    for (int index : ioIndice)
        cells.push_back(Examine(index, emptied));
    InsertionSort(cells, &Emptied::IsBefore);
    std::ranges::transform(cells, ioIndice.begin(), &Emptied::index);
}

GravityManager::Emptied GravityManager::Examine(int inIndex, const CellSet& inEmptied) const
{
    Emptied cell{inIndex};
    if (_feeders[inIndex].empty()) {
        cell.hindrance = Emptied::NO_FEEDER;
        return cell;
    }
    cell.feeder = _feeders[inIndex].front();
    if (IsCell(cell.feeder) && inEmptied[cell.feeder])
        cell.hindrance = Emptied::EMPTIED_TOO;
    else if (UnslidableBlockManager::It().HasBlockAt(cell.feeder))
        cell.hindrance = Emptied::BLOCKED;

    // Streams may run in a circle.
    cell.source = _directFeeder[inIndex];
    while (cell.steps < CELL_COUNT && BoardTileManager::It().IsBlockPlaceablePosition(cell.source) &&
           !BlockPlantManager::It().IsCradleIndex(cell.source)) {
        cell.source = _directFeeder[cell.source];
        ++cell.steps;
    }
    return cell;
}
