#pragma once
#include "base/Callback.h"

/// Decides when a move has settled. Whoever changes something on the board lets it look; after some quiet
/// frames and a last sweep it calls the driver.
class BlockStableJudge {
public:
    /// The quiet frames after which a move has settled. They need not follow each other.
    static constexpr int STABLE_JUDGE_FRAME_COUNT = 5;
    static BlockStableJudge& It();

    void Init(Callback<> onStable);
    void Clear() { *this = {}; }
    /// Every frame, after the sliding blocks.
    void AdvanceTime();

    void Look();
    /// The answer to the last look is still to come.
    bool IsLooking() const { return _stableJudgeRequired; }
    /// The last move is over: the board waits for the player until the next look.
    void SetStable() { _isStable = true; }
    bool IsStable() const { return _isStable; }

    /// Whether the board is at rest at this moment. A deep check also waits for a full gauge to become a
    /// cleaner.
    static bool CheckStable(bool inDeepCheck);

private:
    bool _isStable = false;
    bool _stableJudgeRequired = false;
    int _stableJudgeCount = 0;
    Callback<> _onStable;
};
