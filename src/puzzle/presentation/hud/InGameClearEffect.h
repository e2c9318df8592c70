#pragma once
#include "foundation/lifetimes/DelayedCall.h"

class InGameClearBrumble;
class InGameClearMiren;
class InGameClearPokko;
class InGameClearStar;
class InGameClearTundo;

/// The celebration of a won stage, in two acts. In the first two friends come, one of them with a sign that
/// counts the coins of the bonus that follows. When the server knows of the clear, the others bring the star,
/// and everything flies to the counters.
class InGameClearEffect : public Tracked {
public:
    /// It is made in so many parts, one at a time.
    static constexpr int PART_COUNT = 5;
    void Init(int inPart);
    void Clear();

    void DisplayClearScene(Callback<> onDisplayed);
    /// A coin more; it comes from a cell, or from nowhere (-1).
    void DisplayGetCoinAnimation(int inIndex);
    int GetCollectedCashCount() const;
    void DisplayCompleteScene(Callback<> onDisplayed);

private:
    void CloseCompleteScene();
    void FlyRewards();
    void CountUp();

    Ref<InGameClearStar> _starObject;
    Ref<InGameClearTundo> _tundoObject;
    Ref<InGameClearMiren> _mirenObject;
    Ref<InGameClearPokko> _pokkoObject;
    Ref<InGameClearBrumble> _brumbleObject;
    /// What the player owned when the stage ended.
    int _cashBefore = 0, _starBefore = 0;
    bool _isClosing = false;
    Callback<> _callback;
};
