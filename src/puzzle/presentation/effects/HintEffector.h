#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

/// Shows a player who takes his time a move: the block leans towards the cell that it should go to.
class HintEffector : public MRVBehaviour {
public:
    /// Shows the hint at once when there is no other move, else after a while. A second call does nothing,
    /// also after the hint has been shown, until `StopEffect`. In a lesson each call shows it at once.
    void StartEffect();
    void StopEffect();
    void DisplayHintEffect();

private:
    Routine Co_DisplayHint();
    void ClearHintEffect();

    bool _isStarted = false;
    RoutineHandle _playingRoutine;
    /// Where the leaning block stands; -1 for none.
    int _lastHintBlockIndex = -1;
};
