#pragma once
#include "base/Callback.h"
#include "puzzle/removal/AroundBlockRemover.h"
#include "puzzle/removal/BlockMerger.h"
#include "puzzle/removal/BlockRemovalHelper.h"
#include "puzzle/rules/BlockRemovalInfo.h"

class Block;

/// Carries removals out: hits the ground and the obstacles beside, takes the blocks off the board or merges
/// them into a special block, and sets off the special blocks that a blast reaches. The board is busy until
/// all cells are handed back.
class BlockRemovalManager : public Tracked {
public:
    static BlockRemovalManager& It();

    void Clear();

    /// What a swap set off, or a look over the whole board. The two sides of a swap leave each other what is
    /// theirs.
    void RemoveMatchedBlockInfos(std::vector<BlockRemovalInfo> inInfos);
    void RemoveMatchedBlockInfo(BlockRemovalInfo inInfo);
    /// One cell, for a reason of `EBlockRemovalType`. A special block there fires.
    void RemoveAt(int inIndex, int inRemovalType);
    void RemoveAt(const std::vector<int>& inIndice, int inRemovalType);
    /// What a special block takes when it fires; none for other kinds.
    static std::optional<BlockRemovalInfo> GetSpecialBlockRemovalInfo(const Block& inBlock);
    /// Fires every special block that is not busy.
    void RemoveAllSpecialBlock();
    /// A special block that a finger can fire.
    bool IsRemovableBlockByTouch(int inIndex) const;
    /// From the start of a rainbow until its targets go.
    static float GetRainbowTime(const BlockRemovalInfo& inInfo);

    // ---- The robot cleaner

    void RemoveByCleaner(int inIndex);
    /// Calls back when all that its blast takes is gone.
    void RemoveArrivedRobotCleaner(Ref<Block> inTarget, int inIndex, Callback<> onAllRemoved);

    // ---- Cells whose block is on its way out: the block layer reports them

    /// Also while a blast still spreads.
    bool HasRemovingBlock() const { return !_removingBlocks.empty() || _comingHits > 0; }
    void AddRemovingBlock(int inIndex);
    void RemoveRemovingBlock(int inIndex);
    /// The cell is free: it may be filled, and the board is looked at again.
    void OnBlockRemoved(int inIndex);

private:
    void Separate(BlockRemovalInfo& ioBlast, BlockRemovalInfo& ioMatch);

    void RemoveSpecialMatchBlocks(const BlockRemovalInfo& inInfo);
    void RemoveSpecialRainbowMatch(const BlockRemovalInfo& inInfo);
    void LinkRainbow(Block& inRainbow, const BlockRemovalInfo& inInfo);
    void EndRainbow(const BlockRemovalInfo& inInfo);
    void RemoveTriggerBlock(int inIndex);
    void ShakeAroundBlocks(const BlockRemovalInfo& inInfo);

    /// isFiring: whether a special block found there fires.
    void RemoveBlockDelayed(float inDelay, int inIndex, int inAnimationType, bool isFiring);
    void RemoveBlockAtOrMovingTo(int inIndex, int inAnimationType, bool isFiring);
    void RemoveBlock(Block& inBlock, int inAnimationType, bool isFiring);

    AroundBlockRemover _aroundBlockRemover;
    BlockMerger _blockMerger;
    BlockRemovalHelper _removalHelper;
    std::vector<int> _removingBlocks;
    /// Cells that a blast will reach.
    int _comingHits = 0;
    Callback<> _onAllRemoved;
};
