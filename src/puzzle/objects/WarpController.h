#pragma once
#include "base/Ref.h"
#include "puzzle/level/FacilityData.h"

class Block;

/// One end of a warp: a cell, or a position outside the board, and a side of `EDirection4`.
struct WarpLinkInfo {
    int index = -1, direction = -1;
};

/// The links between the warps of a stage. A block that slides into a source ends behind it, and a copy comes
/// out of the destination.
class WarpController {
public:
    /// Takes those of the current level.
    void Init();
    void Clear() { _warps.clear(); }

    /// The side of a cell through which a block leaves for a neighbour, or for a position outside the board.
    static int GetSide(int inFrom, int inTo);
    static bool IsNullLinkInfo(WarpLinkInfo inInfo) { return inInfo.index == -1 && inInfo.direction == -1; }
    static WarpLinkInfo GetNullLinkInfo() { return {}; }
    /// The cell that a destination faces; -1 when there is none.
    static int GetExitIndex(WarpLinkInfo inDst);

    // ---- From the source

    WarpLinkInfo GetDstWarpIndex(int inBlockIndex, int inDirection) const;
    bool HasSrcWarpAt(int inBlockIndex, int inDirection) const;
    /// It stands there, or slides there.
    bool HasBlockOnDstWarpExit(int inSrcWarpIndex, int inDirection) const;

    // ---- From a destination and the cell that it faces

    WarpLinkInfo GetSrcWarpIndex(int inDstWarpIndex, int inBlockIndex) const;
    bool HasDstWarpAt(int inDstWarpIndex, int inBlockIndex) const;
    Ref<Block> GetBlockOnSrcWarpEntrance(int inDstWarpIndex, int inOriginIndex) const;
    /// Already on its way to the exit; none without an exit.
    Ref<Block> CreateNewBlockAtWarp(WarpLinkInfo inDst, int inBlockType, float inBlockVelocity) const;

private:
    std::vector<WarpData> _warps;
};
