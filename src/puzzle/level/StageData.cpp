/*
 * Builds, changes and searches the level record: lists with one value for each cell, maps for
 * sparse data, and optional parts. The board's size is static and shared by all levels, and the
 * cell accessors check against it, so it must be set before cells are filled. Searches are written
 * once, as const methods, and their non-const twins reuse them. The pointers and references handed
 * out lead into the level's own lists, so they hold only until that list changes.
 */
#include "puzzle/level/StageData.h"
#include "base/Lists.h"
#include "base/Random.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/level/BuiltInBoard.h"

StageDataManager& StageDataManager::It()
{
    // Built at the first call and then shared by the whole program; the language makes that first
    // call thread-safe.
    static StageDataManager instance;
    return instance;
}

StageData::StageData(std::string_view inName) : StageName(inName)
{
    // Edit makes a part that isn't there yet. BlockPlantData is not among these, because
    // SetDefaultBlockPlant adds nothing to a level that has it.
    MissionData.Edit();
    WeatherData.Edit();
    ObstacleData.Edit();
    TriggerData.Edit();
    FacilityData.Edit();
    MissionObjectData.Edit();
    FloatingData.Edit();
    // The editor goes first when both settings are on; with neither, the cell lists stay empty.
    if (GameConfig::INGAME_MAP_EDITOR)
        InitForEditor();
    else if (GameConfig::GAME_MAIN_TESTER)
        InitForTest();
}

void StageData::InitForEditor()
{
    // The three lists get the same length, so that one index names the same cell in each.
    BlockDatas.assign(BLOCK_TOTAL, EBlockType::RANDOM);
    BoardDatas.assign(BLOCK_TOTAL, EBoardTileType::NORMAL);
    GravityDatas.assign(BLOCK_TOTAL, EDirection::BOTTOM);
}

void StageData::InitForTest()
{
    // A level of another size may have been read before.
    Set(9, 11);
    // Replaces the name that was given to the constructor.
    StageName = "TEST";
    TurnCount = 128;
    BlockDatas = {std::begin(TEST_BLOCKS), std::end(TEST_BLOCKS)};
    BoardDatas = {std::begin(TEST_BOARD), std::end(TEST_BOARD)};
    GravityDatas.assign(std::size(TEST_BOARD), EDirection::BOTTOM);
    MissionData.Edit().SetCollectItem(EBlockType::NORMAL_YELLOW, 100);
    MissionData.Edit().SetCollectItem(EBlockType::NORMAL_PINK, 100);
    _possibleBlockTypes = {EBlockType::NORMAL_YELLOW, EBlockType::NORMAL_PINK, EBlockType::NORMAL_RED,
                           EBlockType::NORMAL_GREEN, EBlockType::NORMAL_BLUE};
    // Has an effect only while the level has no spawner part, as in one that was just constructed.
    SetDefaultBlockPlant();
}

// ---- Cells

void StageData::SetAt(std::vector<int>& ioDatas, int inIndex, int inValue)
{
    // The list grows to the full board first, with 0 in the new cells, so a value can be set even
    // in an empty list. It never shrinks, and it grows even if the index is then ignored.
    ioDatas.resize(std::max(ioDatas.size(), size_t(BLOCK_TOTAL)));
    if (inIndex >= 0 && inIndex < BLOCK_TOTAL)
        ioDatas[inIndex] = inValue;
}

bool StageData::HasBlockByType(int inType) const
{
    return Lists::Has(BlockDatas, inType);
}

bool StageData::HasWoodBlock() const
{
    return std::ranges::any_of(BlockDatas, EBlockTypeUtil::IsWoodTile);
}

bool StageData::HasDroneBlock() const
{
    return std::ranges::any_of(BlockDatas, EBlockTypeUtil::IsDroneBlock);
}

bool StageData::HasStaticWay() const
{
    return std::ranges::any_of(BoardDatas, EBoardTileTypeUtil::IsGully) ||
           std::ranges::any_of(BoardDatas, EBoardTileTypeUtil::IsWaterGully);
}

int StageData::GetBlockPlaceableIndiceCount() const
{
    // 99 cells of which 9 are NOT_EXIST give 90.
    return int(BoardDatas.size() - std::ranges::count(BoardDatas, EBoardTileType::NOT_EXIST));
}

void StageData::CheckValidGravity()
{
    for (size_t i = 0; i < GravityDatas.size(); ++i)
        if (GetBoardDataAt(int(i)) == EBoardTileType::NOT_EXIST)
            GravityDatas[i] = EDirection::BOTTOM;
}

namespace {
int ValueAt(const OrderedMap<int, int>& inCells, int inIndex, int inNone)
{
    const int* value = inCells.Find(inIndex);
    return value ? *value : inNone;
}
} // namespace

int StageData::GetFloatingObjectDataAt(int inIndex) const
{
    return ValueAt(*FloatingData, inIndex, EFloatingObjectType::NOT_DEFINED);
}

int StageData::GetFairyBottleFairyCount(int inIndex) const
{
    // -1 keeps a cell without a bottle apart from a bottle that holds 0 fairies.
    return ValueAt(FairyBottleData, inIndex, -1);
}

int StageData::GetTileDecoTypeAt(int inIndex) const
{
    return ValueAt(TileDecoTypes, inIndex, ETileDecoType::NOT_DEFINED);
}

// ---- Colours and the cleaner's cells

void StageData::AddPossibleBlockType(int inType)
{
    Lists::AddOnce(_possibleBlockTypes, inType);
}

void StageData::AddIndexToCreateCleaner(int inIndex)
{
    Lists::AddOnce(_indiceToCreateCleaner, inIndex);
}

void StageData::AddCleanerForbiddenIndex(int inIndex)
{
    Lists::AddOnce(_cleanerForbiddenIndice, inIndex);
}

int StageData::GetImpossibleBlockTypeByRandom()
{
    // Once something is in the list it is reused until Clear. For a level with every colour it
    // stays empty, and the search runs again at the next call.
    if (_impossibleBlockTypes.empty())
        for (int type = EBlockType::NORMAL_BLOCK_START; type <= EBlockType::NORMAL_BLOCK_END; ++type)
            if (!Lists::Has(_possibleBlockTypes, type))
                _impossibleBlockTypes.push_back(type);
    if (_impossibleBlockTypes.empty())
        return -1;
    return _impossibleBlockTypes[Random::Int(0, int(_impossibleBlockTypes.size()))];
}

void StageData::ClearItemEnableIndice(int inItemId)
{
    // An empty entry differs from none, since an item without one may be used anywhere. The check
    // keeps such an item from getting an entry that would bar it from every cell.
    if (ItemEnableIndice->Has(inItemId))
        SetItemEnableIndex(inItemId, {});
}

// ---- Spawners

const BlockPlantData* StageData::GetBlockPlantDataByGravityAt(int inIndex, int inGravity) const
{
    if (const auto* spawners = GetBlockPlantDataAt(inIndex))
        for (const ::BlockPlantData& spawner : *spawners)
            if (spawner.Gravity == inGravity)
                return &spawner;
    return nullptr;
}

BlockPlantData* StageData::GetBlockPlantDataByGravityAt(int inIndex, int inGravity)
{
    // as_const picks the const overload; without it this method would call itself without end.
    // Casting const away is allowed because this object isn't const here.
    return const_cast<::BlockPlantData*>(
        std::as_const(*this).GetBlockPlantDataByGravityAt(inIndex, inGravity));
}

void StageData::AddBlockPlantData(::BlockPlantData inSpawner)
{
    // std::move is only a cast here: the spawner is moved inside push_back, after its Index has
    // picked the list.
    BlockPlantData.Edit()[inSpawner.Index].push_back(std::move(inSpawner));
}

/// Takes out this very item, and none that is merely equal to it.
template <class T> static void Erase(std::vector<T>& ioList, const T* inItem)
{
    // The projection compares addresses, so inItem must point into this very list. A copy or
    // nullptr matches nothing and leaves the list alone.
    const auto found = std::ranges::find(ioList, inItem, [](const T& each) { return &each; });
    if (found != ioList.end())
        ioList.erase(found);
}

void StageData::RemoveBlockPlantData(const ::BlockPlantData& inSpawner)
{
    // The check keeps [] from listing a position that had no spawners. The caller's reference is
    // no longer good for the removed spawner afterwards.
    if (HasBlockPlantData(inSpawner.Index))
        Erase(BlockPlantData.Edit()[inSpawner.Index], &inSpawner);
}

void StageData::RemoveBlockPlantDataAt(int inIndex)
{
    // Without the check Edit would make an empty part, and SetDefaultBlockPlant would then add
    // nothing.
    if (BlockPlantData)
        BlockPlantData.Edit().Remove(inIndex);
}

void StageData::SetDefaultBlockPlant()
{
    // A part that exists but is empty counts as well.
    if (BlockPlantData)
        return;
    // Column 3 gets the position 3 + PLANT_INDEX_DELTA; what isn't named here keeps the spawner's
    // defaults.
    for (int column = 0; column < COL_COUNT; ++column)
        AddBlockPlantData({.Index = column + IndexUtil::PLANT_INDEX_DELTA, .Gravity = EDirection::BOTTOM});
}

// ---- Channels

const WaterwayData* StageData::GetWaterwayData(int inIndex) const
{
    const auto found = std::ranges::find_if(*WaterwayDataList,
                                            [&](const auto& way) { return way.IsWaterwayIndex(inIndex); });
    // Turns the iterator into a plain pointer into the list, which adding or removing a waterway
    // can make invalid.
    return found == WaterwayDataList->end() ? nullptr : &*found;
}

WaterwayData* StageData::GetWaterwayData(int inIndex)
{
    return const_cast<WaterwayData*>(std::as_const(*this).GetWaterwayData(inIndex));
}

void StageData::RemoveWaterwayData(const WaterwayData* inWay)
{
    if (WaterwayDataList)
        Erase(WaterwayDataList.Edit(), inWay);
}

const GullyData* StageData::GetGullyData(const std::vector<int>& inIndice) const
{
    const auto found =
        std::ranges::find_if(*GullyDataList, [&](const auto& gully) { return gully.IsSameIndice(inIndice); });
    return found == GullyDataList->end() ? nullptr : &*found;
}

GullyData* StageData::GetGullyData(const std::vector<int>& inIndice)
{
    return const_cast<GullyData*>(std::as_const(*this).GetGullyData(inIndice));
}

GullyData& StageData::AddGullyIndice(const std::vector<int>& inIndice)
{
    auto& gullies = GullyDataList.Edit();
    // This must come before the new gully is added, as that one shares these cells and would be
    // taken out too.
    std::erase_if(gullies, [&](const GullyData& gully) { return gully.HasDuplicateItem(inIndice); });
    return gullies.emplace_back(GullyData{.Id = int(gullies.size()), .Indice = inIndice});
}

// ---- Parts

void StageData::Clear()
{
    StageName.clear();
    // A cleared level starts with 30 moves, a default-built one with 0.
    TurnCount = 30;
    // The missing colours are derived from the possible ones and must go with them, or
    // GetImpossibleBlockTypeByRandom would still draw from the old level's list.
    for (auto* list :
         {&_possibleBlockTypes, &_impossibleBlockTypes, &_indiceToCreateCleaner, &_cleanerForbiddenIndice})
        list->clear();
    FairyBottleData.clear();
    HiddenObjData.Clear();
    GravityEffectData.Clear();
    // Parts that the level has stay, without anything in them.
    MissionData.Clear();
    WeatherData.Clear();
    ObstacleData.Clear();
    TriggerData.Clear();
    FacilityData.Clear();
    FloatingData.Clear();
    ItemEnableIndice.Clear();
    BlockPlantData.Clear();
    WaterwayDataList.Clear();
    GullyDataList.Clear();
}
