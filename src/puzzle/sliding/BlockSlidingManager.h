#pragma once
#include "base/Event.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/rules/BlockRemovalInfo.h"

class Block;

/// Owns every block in motion and keeps the board full: an emptied cell asks here for a block, a landing is
/// reported here and looks for a match. That is how blocks stream down and how one match follows another.
class BlockSlidingManager : public Tracked {
public:
    static BlockSlidingManager& It();

    void Clear();
    /// Every frame, before the judge.
    void AdvanceTime(float inDelta);

    // ---- Starting blocks. A speed of 0 is the usual one.

    /// The cell is empty: sends it a block from the cells or the spawner that feed it.
    void SlideBlockTo(int inIndex, float inSpeed);
    /// False when the block is busy.
    bool SlideBlockTo(Block& inBlock, int inDstIndex, float inSpeed);
    /// To where gravity leads it. False when it has to stay.
    bool SlideBlock(Ref<Block> inBlock, float inSpeed = 0);
    /// Looks at every cell once more: lets fall what can, and removes what matches.
    void SlideAllBlocks();
    /// The block of a swap that is no part of the match falls on; after a swap back both do.
    void KeepMovingAfterSwap(const std::vector<BlockRemovalInfo>& inInfos, int inSrcIndex, int inDstIndex,
                             int inSwapResult);

    // ---- Who is moving

    bool HasMovingBlock() const { return !_movingBlocks.empty(); }
    /// None when no block is heading for the cell.
    Ref<Block> GetBlockMovingTo(int inIndex) const;
    bool HasBlockMovingTo(int inIndex) const;
    /// -1 when there is none.
    int GetBlockTypeMovingTo(int inIndex) const;
    void ClearMovingDic() { _movingBlockDic = {}; }

    /// Blocks at rest whose way is blocked only for now.
    bool HasWatingBlock() const { return !_watingBlocks.empty(); }
    bool IsWatingBlock(Block& inBlock) const;
    /// New special blocks that don't know yet whether they fall.
    bool HasWatingAfterCreatingSpecial() const { return !_watingAfterCreatingSpecial.empty(); }
    bool IsWatingBlockAfterCreatingSpecial(Block& inBlock) const;
    void AddWatingAfterCreatingSpecial(Block& inBlock);
    void RemoveWatingAfterCreatingSpecial(Block& inBlock);

    // ---- Holding all blocks still

    /// Rainbows, popcorn machines, the cleaner, waterways and the weather do it. Calls back when every block
    /// rests on a cell. Each stop needs a release, `SlideAllStoppedBlock`.
    void StopAllBlock(Callback<> onStopped);
    void SlideAllStoppedBlock();
    /// The release alone, for who looks at the board himself.
    void ReleaseAllBlock();
    /// For the end of a stop that somebody else has asked for.
    void AddAllBlockStoppedCallback(Callback<> onStopped) { _onStopped.Add(std::move(onStopped)); }
    bool IsAllStopped() const { return _stopAskingCount > 0; }

    // ---- Reports of the sliders

    /// Passes on without a stop; to -1 into a warp.
    void LeaveTo(Block& inBlock, int inFrom, int inTo);
    void SlideComplete(Block& inBlock, bool isWating);
    void OnStopped(Block& inBlock);
    void RemoveBlockFromMovingWatingList(Block& inBlock);
    void RemoveWatingBlock(Block& inBlock);

    // ---- How fast blocks left each cell during this move

    float GetVelocityAt(int inIndex) const { return IsCell(inIndex) ? _velocityInfo[inIndex] : 0; }
    void SetVelocityAt(int inIndex, float inSpeed);
    void ClearVelocityInfo() { _velocityInfo = {}; }
    /// The block that is just leaving the cell, or none.
    Ref<Block> GetSlowMovingBlock(int inIndex) const;

private:
    using Blocks = std::vector<Ref<Block>>;

    bool SendIntoWarp(int inExit, float inSpeed);
    Ref<Block> GetSlidableBlockTo(int inIndex) const;
    void ReleaseCell(Block& inBlock, int inIndex);
    void RemoveMovingBlock(Block& inBlock);

    /// In the order in which they started.
    Blocks _movingBlocks;
    Blocks _watingBlocks;
    Blocks _watingAfterCreatingSpecial;
    /// The block that is heading for each cell.
    std::array<Ref<Block>, CELL_COUNT> _movingBlockDic;
    std::array<float, CELL_COUNT> _velocityInfo = {};
    int _stopAskingCount = 0;
    Event<> _onStopped;
};
