#pragma once
#include "puzzle/cells/BoardSize.h"
#include "puzzle/level/BlockPlantData.h"
#include "puzzle/level/FacilityData.h"
#include "puzzle/level/GravityEffectData.h"
#include "puzzle/level/HiddenObjData.h"
#include "puzzle/level/MissionData.h"
#include "puzzle/level/MissionObjectData.h"
#include "puzzle/level/ObstacleData.h"
#include "puzzle/level/WaterwayData.h"
#include "puzzle/level/WeatherData.h"

enum class EStageMode {
    /// A number of moves.
    TURN = 0,
    /// A number of seconds.
    TIME = 1,
};

/// What the level editor can lay on a cell: grass, in nine pictures.
namespace ETileDecoType {
enum : int { NOT_DEFINED = -1, GRASS_START = 1, GRASS_END = 9 };
}

/// The level record: everything that makes one level. Cells are named by their index (see `IndexUtil`).
/// `StageFileImporter` reads it, `StageFileExporter` writes it.
class StageData : public BoardSize {
public:
    StageData() = default;
    /// A new level, with all its parts, for the level editor and for tests.
    explicit StageData(std::string_view inName);

    int StageIndex = -1;
    std::string StageName;
    EStageMode StageMode = EStageMode::TURN;
    int TurnCount = 0;
    float TimeSec = 0;
    /// What fills the cleaner's gauge.
    float RobotCleanerMaxValue = 1;
    /// Negative for none.
    int TutorialId = -1;
    bool HasTutorial() const { return TutorialId >= 0; }

    // ---- Cells

    /// For each cell its ground (`EBoardTileType`), its first block (`EBlockType`) and the direction in which
    /// blocks fall there (`EDirection`).
    std::vector<int> BoardDatas, BlockDatas, GravityDatas;
    /// 0 for a cell outside the board.
    int GetBoardDataAt(int inIndex) const { return At(BoardDatas, inIndex); }
    int GetBlockDataAt(int inIndex) const { return At(BlockDatas, inIndex); }
    int GetGravityDataAt(int inIndex) const { return At(GravityDatas, inIndex); }
    /// Nothing for a cell outside the board.
    void SetBoardDataAt(int inIndex, int inType) { SetAt(BoardDatas, inIndex, inType); }
    void SetBlockDataAt(int inIndex, int inType) { SetAt(BlockDatas, inIndex, inType); }
    void SetGravityDataAt(int inIndex, int inDirection) { SetAt(GravityDatas, inIndex, inDirection); }

    bool HasBlockByType(int inType) const;
    bool HasWoodBlock() const;
    bool HasDroneBlock() const;
    /// Some cell is a gully, dry or filled.
    bool HasStaticWay() const;
    /// The cells that have a ground.
    int GetBlockPlaceableIndiceCount() const;
    /// Cells without a ground get the usual gravity.
    void CheckValidGravity();

    /// Cell to `EFloatingObjectType`.
    Maybe<OrderedMap<int, int>> FloatingData;
    /// 0 when there is none.
    int GetFloatingObjectDataAt(int inIndex) const;
    void SetFloatingObjectAt(int inIndex, int inType) { FloatingData.Edit()[inIndex] = inType; }

    /// Cell to the fairies in its bottle.
    OrderedMap<int, int> FairyBottleData;
    /// -1 when there is no bottle.
    int GetFairyBottleFairyCount(int inIndex) const;
    void SetFairyBottleFairyCount(int inIndex, int inCount) { FairyBottleData[inIndex] = inCount; }

    /// Cell to `ETileDecoType`; known while the level is edited or played, and never written.
    OrderedMap<int, int> TileDecoTypes;
    /// -1 when there is none.
    int GetTileDecoTypeAt(int inIndex) const;
    void SetTileDecoAt(int inIndex, int inType) { TileDecoTypes[inIndex] = inType; }

    // ---- Colours and the cleaner's cells

    /// The colours that may appear, each once.
    const std::vector<int>& GetPossibleBlockTypes() const { return _possibleBlockTypes; }
    void AddPossibleBlockType(int inType);
    void ClearPossibleBlockType() { _possibleBlockTypes.clear(); }
    /// A colour that the level lacks; -1 when it has all seven. Which ones it lacks is found out once, so
    /// that colours added later change nothing.
    int GetImpossibleBlockTypeByRandom();

    /// The cells on which the robot cleaners land in turn, until a -1 leaves it to chance; and those on which
    /// none does.
    const std::vector<int>& GetIndiceToCreateCleaner() const { return _indiceToCreateCleaner; }
    const std::vector<int>& GetCleanerForbiddenIndice() const { return _cleanerForbiddenIndice; }
    void AddIndexToCreateCleaner(int inIndex);
    void AddCleanerForbiddenIndex(int inIndex);
    void ClearIndexToCreateCleaner() { _indiceToCreateCleaner.clear(); }
    void ClearCleanerForbiddenIndice() { _cleanerForbiddenIndice.clear(); }

    /// Item to the cells on which it may be used; an item without an entry may be used anywhere.
    Maybe<OrderedMap<int, std::vector<int>>> ItemEnableIndice;
    /// nullptr when there is none.
    const std::vector<int>* GetItemEnableIndice(int inItemId) const
    {
        return ItemEnableIndice->Find(inItemId);
    }
    void SetItemEnableIndex(int inItemId, std::vector<int> inIndice)
    {
        ItemEnableIndice.Edit()[inItemId] = std::move(inIndice);
    }
    /// The item keeps its entry.
    void ClearItemEnableIndice(int inItemId);

    // ---- Spawners

    /// Position to the spawners there. A position outside the board lies beside a cell (see `IndexUtil`).
    Maybe<OrderedMap<int, std::vector<::BlockPlantData>>> BlockPlantData;
    bool HasBlockPlantData(int inIndex) const { return BlockPlantData->Has(inIndex); }
    /// nullptr when there are none.
    const std::vector<::BlockPlantData>* GetBlockPlantDataAt(int inIndex) const
    {
        return BlockPlantData->Find(inIndex);
    }
    /// The first there that blocks leave in this direction, or nullptr.
    const ::BlockPlantData* GetBlockPlantDataByGravityAt(int inIndex, int inGravity) const;
    ::BlockPlantData* GetBlockPlantDataByGravityAt(int inIndex, int inGravity);
    void AddBlockPlantData(::BlockPlantData inSpawner);
    /// One of this level's own; its position stays listed.
    void RemoveBlockPlantData(const ::BlockPlantData& inSpawner);
    void RemoveBlockPlantDataAt(int inIndex);
    /// One spawner above each column, for a level without any.
    void SetDefaultBlockPlant();

    // ---- Channels

    Maybe<std::vector<WaterwayData>> WaterwayDataList;
    bool HasWaterway() const { return !WaterwayDataList->empty(); }
    /// The waterway that runs through the cell, or nullptr.
    const WaterwayData* GetWaterwayData(int inIndex) const;
    WaterwayData* GetWaterwayData(int inIndex);
    int GetWaterwaySetCount() const { return int(WaterwayDataList->size()); }
    WaterwayData& AddWaterwayData(WaterwayData inWay)
    {
        return WaterwayDataList.Edit().emplace_back(std::move(inWay));
    }
    /// One of this level's own, or none.
    void RemoveWaterwayData(const WaterwayData* inWay);

    Maybe<std::vector<GullyData>> GullyDataList;
    /// The gully of exactly these cells, or nullptr.
    const GullyData* GetGullyData(const std::vector<int>& inIndice) const;
    GullyData* GetGullyData(const std::vector<int>& inIndice);
    GullyData& AddGullyData(GullyData inGully)
    {
        return GullyDataList.Edit().emplace_back(std::move(inGully));
    }
    /// A new gully in place of all that share a cell with it.
    GullyData& AddGullyIndice(const std::vector<int>& inIndice);

    // ---- Parts

    Maybe<::MissionData> MissionData;
    Maybe<::WeatherData> WeatherData;
    Maybe<::ObstacleData> ObstacleData;
    Maybe<::TriggerData> TriggerData;
    Maybe<::MissionObjectData> MissionObjectData;
    Maybe<::FacilityData> FacilityData;
    ::HiddenObjData HiddenObjData;
    ::GravityEffectData GravityEffectData;

    /// Tells the goal keeper what to count.
    void Init() const;
    /// Empties the level and keeps its cells, mode and tutorial.
    void Clear();
    /// Ground everywhere, with colours left to chance that fall down.
    void InitForEditor();
    /// The built-in board, with its goals.
    void InitForTest();

private:
    static void SetAt(std::vector<int>& ioDatas, int inIndex, int inValue);
    static int At(const std::vector<int>& inDatas, int inIndex)
    {
        return inIndex >= 0 && inIndex < std::min(BLOCK_TOTAL, int(inDatas.size())) ? inDatas[inIndex] : 0;
    }

    std::vector<int> _possibleBlockTypes;
    std::vector<int> _impossibleBlockTypes;
    std::vector<int> _indiceToCreateCleaner;
    std::vector<int> _cleanerForbiddenIndice;
};

/// Holds the level that is being played or edited.
class StageDataManager {
public:
    static StageDataManager& It();

    ::StageData StageData;

    void InitStageForTest() { StageData = ::StageData("TEST"); }
    void InitStageForMaptool() { InitStageForTest(); }
    void Clear() { StageData.Clear(); }

    /// With a gravity of -1 it faces upwards.
    void AddBlockPlantDataAt(int inIndex, int inGravity)
    {
        StageData.AddBlockPlantData({.Index = inIndex, .Gravity = std::max(inGravity, 0)});
    }
    bool HasBlockPlantDataAt(int inIndex) const { return StageData.HasBlockPlantData(inIndex); }
    void RemoveAllBlockPlantDataAt(int inIndex) { StageData.RemoveBlockPlantDataAt(inIndex); }
    int GetBlockPlaceableIndiceCount() const { return StageData.GetBlockPlaceableIndiceCount(); }
};
