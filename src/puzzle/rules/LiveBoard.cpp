/*
 * Derives answers about cells from the two overridable block lookups and from the level's data.
 * The block queries combine GetBlockAt and GetBlockMovingTo, while those on pretzels, walls and
 * pads read the shared StageData, so a level must be in place before they are asked.
 */
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/level/StageData.h"

BlockState LiveBoard::GetBlockAtOrMovingTo(int inIndex) const
{
    // A block at the cell hides one that is still moving to it.
    const BlockState block = GetBlockAt(inIndex);
    return block ? block : GetBlockMovingTo(inIndex);
}

TypeMap LiveBoard::GetCurrentBlockTypeStatus() const
{
    TypeMap types;
    for (int index = 0; index < CELL_COUNT; ++index) {
        // A block that GetBlockMovingTo alone reports is missing from this map, though
        // GetCurrentBlockCount counts it.
        const BlockState block = GetBlockAt(index);
        types[index] = block.IsRemoving ? EBlockType::NOT_DEFINED : block.Type;
    }
    return types;
}

int LiveBoard::GetCurrentBlockCount(int inType) const
{
    int count = 0;
    for (int index = 0; index < CELL_COUNT; ++index) {
        const BlockState block = GetBlockAtOrMovingTo(index);
        count += block.Type == inType && !block.IsRemoving;
    }
    return count;
}

static const StageData& Level()
{
    return StageDataManager::It().StageData;
}

bool LiveBoard::HasPretzelAt(int inIndex) const
{
    return Level().ObstacleData->LightObstacles->Has(inIndex);
}

bool LiveBoard::CanMoveBetween(int lhs, int rhs) const
{
    return !Level().ObstacleData->HasStickDataBetween(lhs, rhs) && !HasPretzelAt(lhs) && !HasPretzelAt(rhs);
}

bool LiveBoard::HasPadAt(int inIndex) const
{
    if (EFloatingObjectTypeUtil::IsEmptyType(Level().GetFloatingObjectDataAt(inIndex)))
        return false;
    // Where the water comes with the rain, pads lie on the ground until then.
    const WaterwayData* way = Level().GetWaterwayData(inIndex);
    const WeatherData& weather = *Level().WeatherData;
    return !way || !way->IsDependentOnRain || !weather.hasRainyTurn() || weather.IsRaningNow();
}
