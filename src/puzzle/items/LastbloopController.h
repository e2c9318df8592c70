#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

/// The bonus of a won stage: what is left of its moves or its time becomes special blocks, and all special
/// blocks fire, one after the other.
class LastbloopController : public MRVBehaviour {
public:
    /// Coins that every clear brings; the bonus adds to them.
    static constexpr int DEFAULT_BONUS_COIN_COUNT = 50;

    /// Calls back when the board has come to rest. The first stage has no bonus.
    void Process(Callback<> inCallback);
    void Clear() { StopAllRoutines(); }

private:
    Routine Co_Process(Callback<> inCallback);
    Routine Co_AddBonusBlocks();
    Routine Co_RemoveSpecialBlocks();
    Routine Co_CheckTimeToFeelLazy();
};
