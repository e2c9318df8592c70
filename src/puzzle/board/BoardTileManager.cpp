/*
 * Holds the kind of ground of each cell and decides which cells a removal may hit. Init copies the
 * stage record and then floods gullies. For a removal, RemoveTiles first passes shore cells to the
 * sea controller, then hits the ground at once or, for special matches, after each cell's delay.
 * Each of these ground hits ends in RemoveTile, which checks what covers the cell and leaves the
 * change to BoardLayer; that writes the new kind back through SetTypeAt.
 */
#include "puzzle/board/BoardTileManager.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/EBlockType.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/level/StageData.h"
#include "puzzle/objects/water/SealSeaController.h"
#include "puzzle/rules/BlockRemovalInfo.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/rules/TypeMap.h"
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
    _placeableTileCount = level.GetBlockPlaceableIndiceCount();

    const bool isRaining = level.WeatherData->IsRaningNow();
    // Must follow the copy above, which would otherwise undo it. A gully is flooded when its data
    // says so or when it rains, and all its cells get the same water kind.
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
    // Makes the list usable after Clear has emptied it; new entries are 0, and at full size
    // nothing happens. In the test below, -1 becomes a huge size_t and is ignored.
    _types.resize(StageData::BLOCK_TOTAL);
    if (size_t(inIndex) < _types.size())
        _types[inIndex] = inType;
}

bool BoardTileManager::IsBlockPlaceablePosition(int inIndex) const
{
    const int type = GetTypeAt(inIndex);
    // A dry gully refuses blocks even with a pad; once flooded it counts as water, and a pad makes
    // it usable.
    return !NO_GROUND(type) && (!WATER(type) || LiveBoard::It().HasPadAt(inIndex));
}

int BoardTileManager::GetIceTileCount() const
{
    return int(std::ranges::count_if(_types, EBoardTileTypeUtil::IsIceTile));
}

// The match's own source is not among its cells.
void BoardTileManager::RemoveTiles(const BlockRemovalInfo& inInfo)
{
    if (inInfo.IsCreatingSpecialBlock())
        RemoveTile(inInfo.SrcIndex);
    // Done before the matched cells are hit, while their recorded kinds still tell which of them
    // are shore.
    CheckShoreline(inInfo);
    if (!inInfo.IsSpecialMatchExceptRandom())
        return RemoveTiles(inInfo.Indice);
    // A pretzel that stands here now shields its cell from the whole blast, even if it is gone
    // when the wave arrives, because no hit is booked.
    for (int index : inInfo.Indice)
        if (!LiveBoard::It().HasPretzelAt(index))
            RemoveTileDelayed(inInfo.GetDelayTimeAt(index), index);
}

void BoardTileManager::RemoveTiles(const std::vector<int>& inIndice)
{
    for (int index : inIndice)
        RemoveTile(index);
}

void BoardTileManager::RemoveTileDelayed(float inSeconds, int inIndex)
{
    // Cover is judged when the delay is over, since RemoveTile runs then: a block that has arrived
    // meanwhile can still protect the ground.
    StageRun::Later(inSeconds, {this, [=, this] { RemoveTile(inIndex); }});
}

void BoardTileManager::RemoveTile(int inIndex)
{
    if (CheckRemovable(inIndex))
        LayerManager::It().BoardLayer->RemoveAt(inIndex);
}

bool BoardTileManager::CheckRemovable(int inIndex) const
{
    // An empty cell lets the hit through; an occupied one does so only if its block's kind allows
    // it. A pretzel stops it in either case.
    const BlockState block = LiveBoard::It().GetBlockAt(inIndex);
    return !LiveBoard::It().HasPretzelAt(inIndex) &&
           (!block || EBlockTypeUtil::IsAttackableBoardTile(block.Type));
}

// ---- The sea

void BoardTileManager::CheckShoreline(const BlockRemovalInfo& inInfo)
{
    const Ref<BoardLayer>& layer = LayerManager::It().BoardLayer;
    SealSeaController* sea = layer ? layer->SealSeaController() : nullptr;
    if (!sea)
        return;
    // An ordinary match reaches the sea with delay 0, a special one in step with its wave.
    for (int index : GetShorelineIndice(inInfo.Indice))
        sea->AttackAt(index, inInfo.IsSpecialMatchExceptRandom() ? inInfo.GetDelayTimeAt(index) : 0);
    // The source is missing from the cells above, so it gets its own attack; here only its kind is
    // tested, not CanChangeToSea.
    if (inInfo.IsCreatingSpecialBlock() && GetTypeAt(inInfo.SrcIndex) == SEAL_SHORELINE)
        sea->AttackAt(inInfo.SrcIndex);
}

// Taken by value, so the filter works on a copy and the removal keeps its full list for the ground
// hits.
std::vector<int> BoardTileManager::GetShorelineIndice(std::vector<int> inIndice) const
{
    std::erase_if(inIndice,
                  [this](int index) { return GetTypeAt(index) != SEAL_SHORELINE || !CanChangeToSea(index); });
    return inIndice;
}

// Shore stays shore while a block that goes by a match next to it stands there or is moving in.
bool BoardTileManager::CanChangeToSea(int inIndex) const
{
    return IsCell(inIndex) &&
           !EBlockTypeUtil::IsRemovableByAroundMatch(LiveBoard::It().GetBlockAtOrMovingTo(inIndex).Type);
}
