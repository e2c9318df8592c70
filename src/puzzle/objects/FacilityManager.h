#pragma once
#include "base/Callback.h"

class Block;
class DroneController;
class WarpController;
class WaterwayController;

/// Owns what works on the board by itself: waterways, drones and warps. After each move it lets the waterways
/// step, and it answers what sliding, swapping and touch ask of the three; in a stage without them, as if
/// nothing stood in the way. Sides are of `EDirection4`.
class FacilityManager {
public:
    /// The only kind of facility that has a step.
    static constexpr int WATERWAY = 0;
    using CheckObjectStepFunc = Callback<>;

    static FacilityManager& It();
    ~FacilityManager();
    /// Called back when a step moves nothing.
    void Init(CheckObjectStepFunc inFunc);
    void Clear(bool isRestart);

    /// None when the stage has no such thing.
    ::WaterwayController* WaterwayController() const { return _waterwayController.get(); }
    ::DroneController* DroneController() const { return _droneController.get(); }
    ::WarpController* WarpController() const { return _warpController.get(); }

    // ---- The step: once for each number of moves that are left

    /// Whether it has begun. It ends with a look of the judge.
    bool Process();
    bool Processed(int inType) const;
    /// All that the water carried has arrived on these cells.
    void OnFacilityWorked(const std::vector<int>& inUpdatedIndice);
    /// The step is due and moves blocks.
    bool IsFacilityStepNotAllowingSwap() const;
    bool IsFacilityStepNotAllowingSwapInNextTurn() const;

    /// Open water takes no block.
    bool CanSlideTo(int inFrom, int inTo) const;

    // ---- Warps. A cradle is the cell that blocks come out on.

    bool IsWarpCradleIndex(int inIndex) const;
    bool HasDstWarpAt(int inIndex, int inOriginIndex) const;
    Ref<Block> GetBlockOnSrcWarp(int inDstCradleIndex) const;
    /// -1 when no warp feeds the cell.
    int GetSrcWarpIndexByDstCradleIndex(int inDstCradleIndex) const;
    bool HasSrcWarpAt(int inBlockIndex, int inDirection) const;
    /// There is one, and no block on its exit.
    bool CheckWarpToSlide(int inSrcBlockIndex, int inDirection) const;
    bool IsMovingToSrcWarp(int inFrom, int inTo) const;

    // ---- Drones

    bool HasFlyingDrone() const;
    bool CanSwapAt(int inIndex) const;
    bool CheckTouchable() const;

private:
    FacilityManager();

    /// The moves that were left at the last step; none without waterways.
    std::optional<int> _lastTurnProcessed;
    std::unique_ptr<::WaterwayController> _waterwayController;
    std::unique_ptr<::DroneController> _droneController;
    std::unique_ptr<::WarpController> _warpController;
};
