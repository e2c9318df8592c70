#pragma once
#include "puzzle/session/BlockTouchManager.h"

/// Plays a stage by itself with made-up touches, one a frame, five for a drag. Most drags are random, every
/// tenth is a real move. It acts only while `GameConfig::INGAME_TESTER` is set.
class AutoPlayManager {
public:
    static AutoPlayManager& It();

    void Play();
    void Stop() { _isOn = false; }
    /// At the end of a stage: it has to be switched on anew for the next.
    void Clear() { Stop(); }
    bool IsOn() const { return _isOn; }
    /// It is on, and may act.
    bool IsPlaying() const;

    /// The next touch, in place of the player's.
    ETouchResult GetAutoTouchResult();

private:
    void InitTouchPosition();
    bool InitTouchByHint();

    bool _isOn = false;
    int _frame = 0, _tryCount = 0;
    /// Of the drag, in pixels of the screen.
    std::array<Vec2, 5> _touches;
};
