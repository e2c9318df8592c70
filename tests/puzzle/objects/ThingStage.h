#pragma once
#include "base/HeardLog.h"
#include "base/Random.h"
#include "engine/files/Package.h"
#include "puzzle/TestStage.h"
#include "puzzle/board/Block.h"
#include "puzzle/cells/EBlockRemovalType.h"
#include "puzzle/cells/EBoardObjectType.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/level/StageFileImporter.h"
#include "puzzle/removal/BlockRemovalManager.h"
#include "puzzle/rules/MissionPanel.h"

/// A stage into which a test puts things: it changes `level`, and calls `Restart`. Nothing falls in from
/// above, a rocket in the last cell keeps the board from being shuffled, and no error may be logged.
class ThingStage : public TestStage {
public:
    explicit ThingStage(std::vector<std::string_view> inRows = {}) : TestStage(WithRocket(std::move(inRows)))
    {
        level.BlockPlantData.Clear();
        Random::Seed(1);
    }
    ~ThingStage()
    {
        // A board that chance has made may be beyond a shuffle, and says so.
        auto troubles = log.Troubles();
        std::erase_if(troubles, [](const auto& inLine) { return inLine.starts_with("[NoMoreMove]"); });
        EXPECT_EQ(troubles, std::vector<std::string>());
    }

    HeardLog log;

    // ---- The level

    void Load(int inNumber)
    {
        level = *StageFileImporter::ImportWithCompressedData(
            *Package::Read("levels/" + std::to_string(inNumber), ".txt"));
    }
    void Goal(int inKey, int inCount) { level.MissionData.Edit().SetCollectItem(inKey, inCount); }
    void Pretzel(int inIndex, int inType) { level.ObstacleData.Edit().AddObstacle(inIndex, inType); }
    void Rain(int inFrom, int inTo) { level.WeatherData.Edit().RainyTurn.push_back({inFrom, inTo}); }
    /// With a pad on every cell.
    void Waterway(std::vector<int> inWay, bool isCircular = false, bool needsRain = false)
    {
        WaterwayData way;
        way.SetWay(inWay);
        way.IsCircularWay = isCircular;
        way.IsDependentOnRain = needsRain;
        level.WaterwayDataList.Edit().push_back(way);
        for (int index : inWay)
            level.BoardDatas[index] = EBoardTileType::WATER_WAY_START;
    }
    void Gully(const std::vector<int>& inCells, bool isFull = false)
    {
        level.AddGullyIndice(inCells).StartWithWater = isFull;
        for (int index : inCells) {
            level.BoardDatas[index] = EBoardTileType::GULLY_START;
            level.SetFloatingObjectAt(index, EFloatingObjectType::WATER_LEAF);
        }
    }
    void Drone(const DroneData& inDrone)
    {
        level.BlockDatas[inDrone.Index] = EBlockType::DRONE_1;
        level.FacilityData.Edit().SetDroneBlockData(inDrone);
    }
    /// Blocks fall into it, and fall on where they come out.
    void Warp(int inFrom, int inTo)
    {
        level.FacilityData.Edit().AddWarpData({inFrom, inTo, EDirection4::BOTTOM, EDirection4::BOTTOM});
    }

    // ---- Play

    /// As the axe does.
    void Hit(int inIndex)
    {
        BlockStableJudge::It().Look();
        BlockRemovalManager::It().RemoveAt(inIndex, EBlockRemovalType::REMOVE_ONLY_AT);
    }
    /// A move that takes nothing.
    void Pass()
    {
        MissionManager::It().UpdateTurn();
        BlockStableJudge::It().Look();
    }

    // ---- What there is to see

    static Ref<Block> At(int inIndex) { return LayerManager::It().BlockLayer->GetBlockAt(inIndex); }
    static int TypeAt(int inIndex) { return LayerManager::It().BlockLayer->GetBlockTypeAt(inIndex); }
    static std::vector<int> TypesAt(std::vector<int> inCells)
    {
        std::ranges::transform(inCells, inCells.begin(), TypeAt);
        return inCells;
    }
    static int GroundAt(int inIndex) { return BoardTileManager::It().GetTypeAt(inIndex); }
    static int Counted(int inKey) { return MissionManager::It().GetCollectItemCount(inKey); }
    static int Shown(int inKey) { return MissionPanel::It().GetMissionItemCurrentUICount(inKey); }

private:
    static std::vector<std::string_view> WithRocket(std::vector<std::string_view> inRows)
    {
        inRows.resize(ROW_COUNT - 1);
        inRows.push_back("          H");
        return inRows;
    }
};

using Cells = std::vector<int>;
