#include "puzzle/board/BoardTileManager.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/StageData.h"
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

    const bool isRaining = level.WeatherData->IsRaningNow();
    for (const GullyData& gully : *level.GullyDataList)
        if (gully.StartWithWater || isRaining)
            for (int index : gully.Indice)
                SetTypeAt(index, WATER_GULLY_START);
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
