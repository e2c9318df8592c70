#include "puzzle/board/BoardTileManager.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/EBlockType.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/StageData.h"
#include "puzzle/rules/BlockRemovalInfo.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/session/StageRun.h"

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

bool BoardTileManager::HasIceTile() const
{
    return std::ranges::any_of(_types, EBoardTileTypeUtil::IsIceTile);
}

// The match's own source is not among its cells.
void BoardTileManager::RemoveTiles(const BlockRemovalInfo& inInfo)
{
    if (inInfo.IsCreatingSpecialBlock())
        RemoveTile(inInfo.SrcIndex);
    const bool isWave = inInfo.IsSpecialMatch() && !inInfo.IsRainbowBlock();
    for (int index : inInfo.Indice)
        if (!isWave)
            RemoveTile(index);
        else if (!LiveBoard::It().HasPretzelAt(index))
            StageRun::Later(inInfo.GetDelayTimeAt(index), {this, [=, this] { RemoveTile(index); }});
}

void BoardTileManager::RemoveTile(int inIndex)
{
    const int block = LiveBoard::It().GetBlockAt(inIndex).Type;
    const bool isProtected =
        LiveBoard::It().HasPretzelAt(inIndex) ||
        (block != EBlockType::NOT_DEFINED && !EBlockTypeUtil::IsAttackableBoardTile(block));
    if (!isProtected)
        LayerManager::It().BoardLayer->RemoveAt(inIndex);
}
