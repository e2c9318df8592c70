#pragma once
#include "engine/Geometry.h"
#include "puzzle/cells/InPlay.h"
#include "puzzle/cells/TypeMap.h"

/// A block as the rules see it; no block reads as kind -1.
struct BlockState {
    int Type = -1;
    /// The cell that it stands on or is leaving.
    int Index = -1;
    bool IsRemoving = false;
    bool IsSliding = false;
    /// On the board, see `Coordinate`.
    Vec2 Position;

    explicit operator bool() const { return Type != -1; }
};

/// What the rules ask of the board in play: the blocks that stand and slide on it, and what holds them back.
/// The layers, facilities and swaps of the running stage answer. Without a stage the board holds no blocks,
/// and walls, pretzels and pads are where the level has them.
class LiveBoard : public InPlay<LiveBoard> {
public:
    virtual ~LiveBoard() = default;

    // ---- Blocks; none for what is no cell

    virtual BlockState GetBlockAt(int /*inIndex*/) const { return {}; }
    virtual BlockState GetBlockMovingTo(int /*inIndex*/) const { return {}; }
    BlockState GetBlockAtOrMovingTo(int inIndex) const;
    /// Blocks that are being removed don't count.
    TypeMap GetCurrentBlockTypeStatus() const;
    /// With those that slide into a cell, without those that are being removed.
    int GetCurrentBlockCount(int inType) const;

    // ---- What holds blocks back

    virtual bool IsSwappingBlock(int /*inIndex*/) const { return false; }
    virtual bool HasPretzelAt(int inIndex) const;
    /// No wall between the cells and no pretzel on either.
    bool CanMoveBetween(int lhs, int rhs) const;
    /// A pad floats on the water of the cell and carries a block.
    virtual bool HasPadAt(int inIndex) const;

    /// The block there has already left that cell to the side or by a warp in this move. If it did so again,
    /// it might fall in a circle for ever.
    virtual bool HasComeRoundTo(int /*inIndex*/) const { return false; }

    // ---- Warps

    /// The cell that blocks come out on when they leave this one through that side (`EDirection4`); -1
    /// without a warp.
    virtual int GetWarpExit(int /*inIndex*/, int /*inSide*/) const { return -1; }
    /// The cell whose blocks come out on this one; -1 without a warp.
    virtual int GetWarpEntrance(int /*inExit*/) const { return -1; }

    // ---- Fresh blocks

    /// The bear that is due to enter the board at this spawner, 0 when it must not enter here; none when no
    /// bear is due.
    virtual std::optional<int> TakeDueTriggerBlock(int /*inPlantIndex*/) { return std::nullopt; }
    /// Makes a block at a spawner and lets it slide to the cell; false when none could be made.
    virtual bool SpawnBlock(int /*inPlantIndex*/, int /*inType*/, int /*inIndex*/) { return false; }
};
