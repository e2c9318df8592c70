#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/StageData.h"
#include "puzzle/rules/LiveBoard.h"

namespace {
using namespace EBoardTileType;
constexpr KindSet WATER = {{WATER_WAY_START, WATER_WAY_END}, {WATER_GULLY_START, WATER_GULLY_END}};
constexpr KindSet NO_GROUND = {NOT_EXIST, {GULLY_START, GULLY_END}};
} // namespace

BoardTileManager& BoardTileManager::It()
{
    static BoardTileManager manager;
    return manager;
}

void BoardTileManager::Init()
{
    const StageData& level = StageDataManager::It().StageData;
    for (int index = 0; index < StageData::BLOCK_TOTAL; ++index)
        SetTypeAt(index, level.GetBoardDataAt(index));
    _placeableTileCount = level.GetBlockPlaceableIndiceCount();

    const bool isRaining = level.WeatherData->IsRaningNow();
    for (const GullyData& gully : *level.GullyDataList)
        if (gully.StartWithWater || isRaining)
            for (int index : gully.Indice)
                SetTypeAt(index, WATER_GULLY_START);
}

void BoardTileManager::Clear()
{
    _types.clear();
    _placeableTileCount = 0;
}

void BoardTileManager::SetTypeAt(int inIndex, int inType)
{
    _types.resize(StageData::BLOCK_TOTAL);
    if (size_t(inIndex) < _types.size())
        _types[inIndex] = inType;
}

bool BoardTileManager::IsBlockPlaceablePosition(int inIndex) const
{
    const int type = GetTypeAt(inIndex);
    return !NO_GROUND(type) && (!WATER(type) || LiveBoard::It().HasPadAt(inIndex));
}

int BoardTileManager::GetIceTileCount() const
{
    return int(std::ranges::count_if(_types, EBoardTileTypeUtil::IsIceTile));
}

bool BoardTileManager::CheckRemovable(int inIndex) const
{
    const BlockState block = LiveBoard::It().GetBlockAt(inIndex);
    return !LiveBoard::It().HasPretzelAt(inIndex) &&
           (!block || EBlockTypeUtil::IsAttackableBoardTile(block.Type));
}

// ---- The sea

std::vector<int> BoardTileManager::GetShorelineIndice(std::vector<int> inIndice) const
{
    std::erase_if(inIndice,
                  [this](int index) { return GetTypeAt(index) != SEAL_SHORELINE || !CanChangeToSea(index); });
    return inIndice;
}

bool BoardTileManager::CanChangeToSea(int inIndex) const
{
    return IsCell(inIndex) &&
           !EBlockTypeUtil::IsRemovableByAroundMatch(LiveBoard::It().GetBlockAtOrMovingTo(inIndex).Type);
}
