#include "puzzle/objects/FacilityManager.h"
#include "engine/interface/CanvasPart.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/cells/KindSet.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/FacilityData.h"
#include "puzzle/level/StageData.h"
#include "puzzle/objects/DroneController.h"
#include "puzzle/objects/WarpController.h"
#include "puzzle/objects/water/WaterwayController.h"
#include "puzzle/removal/BlockRemovalManager.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/rules/BlockSlidingChecker.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/GravityManager.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/session/MissionBlockManager.h"
#include "puzzle/sliding/BlockSlidingManager.h"

FacilityManager::FacilityManager() = default;
FacilityManager::~FacilityManager() = default;

FacilityManager& FacilityManager::It()
{
    static FacilityManager manager;
    return manager;
}

void FacilityManager::Init(CheckObjectStepFunc inFunc)
{
    Clear(false);
    const StageData& level = StageDataManager::It().StageData;
    if (level.HasWaterway()) {
        _waterwayController = std::make_unique<::WaterwayController>();
        _waterwayController->Init(std::move(inFunc));
        _lastTurnProcessed = MissionManager::It().RemainTurn();
    }
    if (level.FacilityData->HasDroneData())
        _droneController = std::make_unique<::DroneController>();
    if (level.FacilityData->HasWarpData()) {
        _warpController = std::make_unique<::WarpController>();
        _warpController->Init();
    }
}

// What the controllers have started dies with them.
void FacilityManager::Clear(bool /*isRestart*/)
{
    _lastTurnProcessed.reset();
    _waterwayController.reset();
    _droneController.reset();
    _warpController.reset();
}

// ---- The step

bool FacilityManager::Process()
{
    if (Processed(WATERWAY) || MissionManager::It().MissionCleared())
        return false;
    if (_waterwayController->HasFlowableWaterway()) {
        // The water would carry off the bush to which a bunny runs: it would find none, and count as caught.
        const BushBunnyController* bunnies = MissionBlockManager::It().BushBunnyController();
        if (bunnies && bunnies->HasRunningBunny()) {
            BlockStableJudge::It().Look();
            return true;
        }
        // A block that fell onto the waterway during the step would stay there as a picture that no cell
        // knows of.
        BlockSlidingManager::It().StopAllBlock({});
    }
    _lastTurnProcessed = MissionManager::It().RemainTurn();
    _waterwayController->Proccess();
    return true;
}

bool FacilityManager::Processed(int inType) const
{
    return inType != WATERWAY || !_lastTurnProcessed ||
           _lastTurnProcessed == MissionManager::It().RemainTurn();
}

void FacilityManager::OnFacilityWorked(const std::vector<int>& inUpdatedIndice)
{
    BlockSlidingManager::It().ReleaseAllBlock();
    GravityManager::It().UpdateTable();
    LayerManager::It().BlockLayer->CheckTriggerBlockArrived();
    BlockStableJudge::It().Look();
    if (!IsFacilityStepNotAllowingSwap())
        BlockTouchManager::It().IsTouchable = true;
    if (auto matches = BlockBoardManager::It().GetMatchedBlockInfos(inUpdatedIndice); !matches.empty())
        BlockRemovalManager::It().RemoveMatchedBlockInfos(std::move(matches));
    else
        BlockSlidingManager::It().SlideAllBlocks();
}

bool FacilityManager::IsFacilityStepNotAllowingSwap() const
{
    return !Processed(WATERWAY) && _waterwayController->HasFlowableWaterway();
}

bool FacilityManager::IsFacilityStepNotAllowingSwapInNextTurn() const
{
    return !Processed(WATERWAY) &&
           _waterwayController->HasFlowableWaterway(MissionManager::It().RemainTurn() - 1);
}

bool FacilityManager::CanSlideTo(int inFrom, int inTo) const
{
    return BlockSlidingChecker::IsDryWay(inFrom, inTo);
}

// ---- Warps

static int Upstream(int inIndex)
{
    return IndexUtil::GetPlantIndexByDirection(inIndex, GravityManager::It().GetGravityAt(inIndex));
}

bool FacilityManager::IsWarpCradleIndex(int inIndex) const
{
    return GetSrcWarpIndexByDstCradleIndex(inIndex) >= 0;
}

bool FacilityManager::HasDstWarpAt(int inIndex, int inOriginIndex) const
{
    return _warpController && _warpController->HasDstWarpAt(inIndex, inOriginIndex);
}

Ref<Block> FacilityManager::GetBlockOnSrcWarp(int inDstCradleIndex) const
{
    return _warpController
               ? _warpController->GetBlockOnSrcWarpEntrance(Upstream(inDstCradleIndex), inDstCradleIndex)
               : nullptr;
}

int FacilityManager::GetSrcWarpIndexByDstCradleIndex(int inDstCradleIndex) const
{
    return _warpController && IsCell(inDstCradleIndex)
               ? _warpController->GetSrcWarpIndex(Upstream(inDstCradleIndex), inDstCradleIndex).index
               : -1;
}

bool FacilityManager::HasSrcWarpAt(int inBlockIndex, int inDirection) const
{
    return _warpController && _warpController->HasSrcWarpAt(inBlockIndex, inDirection);
}

bool FacilityManager::CheckWarpToSlide(int inSrcBlockIndex, int inDirection) const
{
    return HasSrcWarpAt(inSrcBlockIndex, inDirection) &&
           !_warpController->HasBlockOnDstWarpExit(inSrcBlockIndex, inDirection);
}

bool FacilityManager::IsMovingToSrcWarp(int inFrom, int inTo) const
{
    return HasSrcWarpAt(inFrom, ::WarpController::GetSide(inFrom, inTo));
}

// ---- Drones

bool FacilityManager::HasFlyingDrone() const
{
    return _droneController && _droneController->HasFlyingDrone();
}

bool FacilityManager::CanSwapAt(int inIndex) const
{
    return !_droneController || !_droneController->IsFlyingDroneTarget(inIndex);
}

bool FacilityManager::CheckTouchable() const
{
    return !_droneController || _droneController->CheckTouchable();
}
