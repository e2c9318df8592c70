/*
 * Each method passes control straight to `NotBuiltYet` and leaves the map, the hidden blocks and
 * the counters as they are.
 */
#include "puzzle/rules/BlockShuffler.h"
#include "puzzle/board/NotBuiltYet.h"

void BlockShuffler::Shuffle(Callback<bool> onShuffled)
{
    NotBuiltYet();
}

void BlockShuffler::ReadBoard()
{
    NotBuiltYet();
}

bool BlockShuffler::ShuffleBlocks(const std::vector<int>& inColors)
{
    NotBuiltYet();
    return {};
}

BlockShuffler::EResult BlockShuffler::ShuffleBlockMap(std::vector<int> inColors)
{
    NotBuiltYet();
    // Empty braces give the enumerator with the value 0, which is `SUCCESS`; reordering `EResult`
    // would change this result.
    return {};
}

bool BlockShuffler::ReinitBlockBoardOnShuffle()
{
    NotBuiltYet();
    return {};
}

void BlockShuffler::DisplayShffuleAnimation(bool isShuffledWithOriginType)
{
    NotBuiltYet();
}

void BlockShuffler::HideOriginBlocks()
{
    NotBuiltYet();
}

void BlockShuffler::ResetBlocks(bool isShuffledWithOriginType)
{
    NotBuiltYet();
}

Ref<Block> BlockShuffler::PopShuffledBlock(int inType, bool isShuffledWithOriginType)
{
    NotBuiltYet();
    return {};
}
