#pragma once
#include "base/Callback.h"

/// The celebration of a cleared stage. Not built yet: it is over at once.
class InGameClearEffect {
public:
    /// It is made in so many parts, one at a time.
    static constexpr int PART_COUNT = 5;
    void Init(int /*inPart*/) {}
    void Clear() {}

    /// The first act; then the bonus for the moves that are left, whose coins it counts; then the second act.
    void DisplayClearScene(Callback<> onDisplayed) { onDisplayed(); }
    void DisplayGetCoinAnimation(int /*inIndex*/) {}
    int GetCollectedCashCount() const { return 50; }
    void DisplayCompleteScene(Callback<> onDisplayed) { onDisplayed(); }
};
