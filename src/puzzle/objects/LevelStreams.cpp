#include "puzzle/objects/LevelStreams.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/StageData.h"
#include "puzzle/rules/BlockPlantManager.h"

namespace {
/// The cell that blocks fall straight on to; -1 where they rest.
int GetNext(const StageData& inLevel, int inIndex)
{
    const int next = IndexUtil::GetIndexByDirection(inIndex, inLevel.GetGravityDataAt(inIndex));
    return inLevel.GetBoardDataAt(next) != EBoardTileType::NOT_EXIST &&
                   !inLevel.ObstacleData->HasStickDataAt(inIndex, next)
               ? next
               : -1;
}

/// The cells that the streams of the spawners run through.
CellSet GetFedCells(const StageData& inLevel)
{
    CellSet fed;
    for (const auto& [index, spawners] : *inLevel.BlockPlantData)
        for (const BlockPlantData& spawner : spawners) {
            int at = BlockPlantManager::IsExternalPlantIndex(index)
                         ? index % IndexUtil::PLANT_INDEX_DELTA
                         : IndexUtil::GetIndexByDirection(index, spawner.Gravity);
            for (; IsCell(at) && !fed[at]; at = GetNext(inLevel, at))
                fed[at] = true;
        }
    return fed;
}

/// Straight on, and to the sides where no spawner fills what is left.
std::vector<int> GetWaysOn(const StageData& inLevel, int inIndex, const CellSet& inFed)
{
    const int gravity = inLevel.GetGravityDataAt(inIndex);
    if (!EDirectionUtil::IsMainDirection(gravity))
        return {};
    std::vector<int> ways = {GetNext(inLevel, inIndex)};
    for (int side : {1, EDirection::COUNT - 1})
        if (const int next = IndexUtil::GetIndexByDirection(inIndex, (gravity + side) % EDirection::COUNT);
            inLevel.GetBoardDataAt(next) != EBoardTileType::NOT_EXIST && !inFed[next] &&
            inLevel.GetGravityDataAt(next) == gravity &&
            !inLevel.ObstacleData->HasStickDataBetween(inIndex, next))
            ways.push_back(next);
    std::erase(ways, -1);
    return ways;
}
} // namespace

bool LevelStreams::RunsInCircle(const StageData& inLevel, int inIndex)
{
    const CellSet fed = GetFedCells(inLevel);
    CellSet reached;
    for (std::vector<int> open = {inIndex}; !open.empty();) {
        const int at = open.back();
        open.pop_back();
        for (int next : GetWaysOn(inLevel, at, fed))
            if (!reached[next]) {
                reached[next] = true;
                open.push_back(next);
            }
    }
    return reached[inIndex];
}
