#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/cells/TypeMap.h"

class Block;
class BlockEffector;
struct BlockRemovalInfo;

/// Knows which block stands on which cell, and takes blocks off the board with all that goes with it: goals,
/// drones, chains, effects.
///
/// A block that is being removed keeps its cell until the cell is handed back. One that slides towards a cell
/// is not there yet: the sliding manager knows it, and `GetBlockAtOrMovingTo` asks both.
class BlockLayer : public MRVBehaviour {
public:
    /// How long a goal block that flies to the panel keeps its cell.
    static constexpr float SLIDING_DELAY_TIME_TO_MISSION_BLOCK = 0.4f;

    void Init();
    /// The first blocks of the stage. The colours stay transparent until the opening display.
    void InitBlocks();
    void Clear(bool isRestart);

    // ---- Who stands where; none for what is no cell

    Ref<Block> GetBlockAt(int inIndex) const;
    Ref<Block> GetBlockAtOrMovingTo(int inIndex);
    /// -1 without a block.
    int GetBlockTypeAt(int inIndex) const;
    int GetBlockTypeAtOrMovingTo(int inIndex) const;
    /// Blocks that are being removed don't count; in the two below, those that slide into a cell do.
    TypeMap GetCurrentBlockTypeStatus() const;
    int GetCurrentBlockCount(int inType) const;
    bool HasBlockByType(int inType) const { return GetCurrentBlockCount(inType) > 0; }
    bool HasSpecialBlock() const;
    bool IsSpecialBlock(int inIndex) const;
    /// The blocks are set out, and none is on its way out, being hit or in the making.
    bool IsStable();
    /// Nothing slides into the cell, and its block, if it has one, is busy with nothing.
    bool IsSettledAt(int inIndex);

    /// The caller keeps the block's own `Index` right.
    void SetBlockAt(int inIndex, Ref<Block> inBlock);
    void SwapBlock(int lhs, int rhs);

    // ---- Taking blocks off

    /// Removes the block, or hits it when it takes several hits.
    void RemoveBlockAt(int inIndex, int inAnimationType);
    void RemoveBlock(Ref<Block> inBlock, int inAnimationType);
    /// The cell is handed back: gravity may fill it.
    void OnBlockRemoved(int inIndex);
    /// One that has moved into a special block in the making.
    void RemoveBlockAfterMove(Block& inBlock);
    /// The robot cleaner arrives on a block.
    void AnimateSpecialBlockRemoval(Ref<Block> inBlock);
    /// Calls back once the block is gone, also when there was none.
    void RemoveBlockAtWithoutAnimation(int inIndex, Callback<> onRemoved = {});
    /// The match's source becomes the special block that the match earns.
    void CreateSpecialBlock(const BlockRemovalInfo& inInfo);
    /// Puts another block in the place of the one that is there.
    void ChangeBlock(int inIndex, int inType, Callback<> onChanged = {});

    // ---- Pads and waterways

    /// A pad goes under: its block is lost, and nothing falls in after it.
    void Sink(int inIndex);
    /// A waterway carries the block on. All moves of a waterway begin in one frame, and each is reported to
    /// its controller.
    void FlowBlock(int inSrcIndex, int inDstIndex, float inSeconds);

    // ---- Bears that reach their sign

    void CheckSwappedTriggerBlock(int inSrcIndex, int inDstIndex);
    void CheckTriggerBlockArrived();

    BlockEffector& Effector() const;
    /// The blocks around a cell give way to something heavy.
    void DisplayTensionAround(int inIndex);
    /// In front of the blocks.
    Ref<SceneObject> ForeLayer;
    /// A live event collects butterflies.
    bool EventCollectRunning = false;

    void Fields(FieldList& f) override { f("ForeLayer", ForeLayer); }

private:
    bool CanBlockExistAt(int inIndex) const;
    void RemoveMissionBlock(Block& inBlock, int inAnimationType);
    void RemoveOrdinaryBlock(Block& inBlock, int inAnimationType);
    /// Marks it, and opens its cell for gravity.
    void TakeOff(Block& inBlock);
    /// The block goes without being counted, as when its pad sinks. For a bear that is lost so, another one
    /// comes.
    void Lose(Block& inBlock);

    std::array<Ref<Block>, CELL_COUNT> _blocks;
    bool _isSetOut = false;
};
