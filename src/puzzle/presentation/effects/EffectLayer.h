#pragma once
#include "foundation/MRVBehaviour.h"

/// In front of the board: blocks play their end here, and effects of the whole stage. Hints, combos and
/// weather are not built yet.
class EffectLayer : public MRVBehaviour {
public:
    void Init() {}
    void Clear(bool isRestart);

    void StartHint() {}
    void StopHint() {}
    /// Calls 0.7 s after the start, when the blocks may change.
    void DisplayShuffle(Callback<> onCovered);
    /// Set by the shuffler.
    bool IsShuffling = false;

    void ShowComboEffect(int /*inCount*/) {}
    void DisplayLastBloopGetCoinAnimation(int /*inIndex*/) {}
    void DisplayEventCollectFX(int /*inIndex*/) {}

    // ---- The opening of a stage

    void DisplayIdleEffects() {}
    void DisplayGravityEffect() {}
    void DisplayEvironmentCharacter(Callback<> onDisplayed) { onDisplayed(); }
};
