#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

/// Shows a player who takes his time a move: the block leans towards the cell that it should go to.
class HintEffector : public MRVBehaviour {
public:
    /// At once when there is no other move, else after a while. Nothing until it was stopped, also once the
    /// hint has been shown.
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
