#pragma once
#include "base/Callback.h"
#include "puzzle/rules/TypeMap.h"

class Block;

/// Rearranges a board without a move: deals its own colours anew, or draws others when that fails. Special
/// blocks, obstacles and what lies under a pretzel stay.
class BlockShuffler : public Tracked {
public:
    /// Calls back once: whether the board can be played now.
    void Shuffle(Callback<bool> onShuffled);
    void Clear() { _shuffleRequiredIndice.clear(); }

private:
    enum class EResult { SUCCESS, FAIL, MATCHED };

    void ReadBoard();
    bool ShuffleBlocks(const std::vector<int>& inColors);
    EResult ShuffleBlockMap(std::vector<int> inColors);
    bool ReinitBlockBoardOnShuffle();

    void DisplayShffuleAnimation(bool isShuffledWithOriginType);
    void HideOriginBlocks();
    void ResetBlocks(bool isShuffledWithOriginType);
    Ref<Block> PopShuffledBlock(int inType, bool isShuffledWithOriginType);

    std::vector<int> _shuffleRequiredIndice;
    TypeMap _shuffleMap;
    /// Taken off the board during the display.
    std::vector<Ref<Block>> _hiddenBlocks;
    Callback<bool> _onShuffled;
    /// Deals that keep ending at the same ready match; they live on from one shuffle to the next.
    int _lastSuccessInitIndex = -999;
    int _shuffleResultInMatchCount = 0;
};
