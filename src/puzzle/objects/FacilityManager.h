#pragma once
#include "base/Callback.h"

class Block;

/// The drones, which collect blocks of a colour. Not built yet: none flies.
class DroneController {
public:
    /// Whether a drone takes a block that is being removed; it then hands the cell back.
    bool Update(Block& /*inBlock*/, Callback<int> /*onCellFree*/) { return false; }
    /// The drone that takes the next block of that kind, or none.
    Ref<Block> GetDroneByBlockType(int /*inType*/) const { return nullptr; }
    /// A special block was made from that kind.
    void UpdateCreatingSpecalBlock(int /*inType*/) {}
};

/// What else works on the board: drones, waterways, warps, with one step after each move. Not built yet: a
/// stage plays as if it had none.
class FacilityManager {
public:
    static FacilityManager& It()
    {
        static FacilityManager manager;
        return manager;
    }

    /// Called back when the step moved nothing.
    void Init(Callback<> /*onNothingMoved*/) {}
    void Clear(bool /*isRestart*/) {}

    /// Whether the step after a move has begun. It ends with a look of the judge; the next call for the same
    /// number of moves then says no.
    bool Process() { return false; }
    /// The step is due and moves blocks.
    bool IsFacilityStepNotAllowingSwap() const { return false; }
    bool IsFacilityStepNotAllowingSwapInNextTurn() const { return false; }

    bool CheckTouchable() const { return true; }
    bool CanSwapAt(int /*inIndex*/) const { return true; }
    bool HasFlyingDrone() const { return false; }
    /// A block leaves its cell through a side (`EDirection4`). Whether a warp takes it: then a copy of it
    /// comes out at the other end with its speed, and the block itself ends beyond that side.
    bool EnterWarp(Block& /*inBlock*/, int /*inSide*/) { return false; }

    ::DroneController DroneController;
};
