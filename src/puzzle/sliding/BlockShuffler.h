#pragma once
#include "base/Callback.h"
#include "puzzle/cells/TypeMap.h"

/// Rearranges a board without a move: deals its own colours anew, or draws others when that fails. Special
/// blocks, obstacles and what lies under a pretzel stay.
class BlockShuffler : public Tracked {
public:
    /// Calls back once: whether the board can be played now.
    void Shuffle(Callback<bool> onShuffled);
    /// There is a move, or would be one after a shuffle.
    bool CanGoOn() const;
    void Clear() { _shuffleRequiredIndice.clear(); }

private:
    enum class EResult { SUCCESS, FAIL, MATCHED };

    /// False when no board with a move was found.
    bool FindNewBoard();
    bool ShuffleBlocks();
    EResult ShuffleBlockMap();
    bool ReinitBlockBoardOnShuffle();

    void HideOriginBlocks();
    void ResetBlocks();
    void OnDisplayed();

    /// In ascending order.
    std::vector<int> _shuffleRequiredIndice;
    TypeMap _shuffleMap;
    Callback<bool> _onShuffled;
    /// Where the last deal met a ready match, and how many have met one at the same place as the deal before
    /// them: after too many all is dealt anew. Both live on from one shuffle to the next.
    int _lastSuccessInitIndex = -999;
    int _shuffleResultInMatchCount = 0;
};
