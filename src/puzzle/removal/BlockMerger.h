#pragma once
#include "base/Callback.h"
#include "puzzle/rules/BlockRemovalInfo.h"

class Block;

/// Draws the blocks of a match together, where they become a special block.
class BlockMerger : public Tracked {
public:
    void RemoveBlocksCreatingSpecialBlock(const BlockRemovalInfo& inInfo);

private:
    void RemoveAfterMoveTo(Ref<Block> inBlock, int inIndex);
};
