#pragma once
#include "base/Event.h"

/// Calls back while the player leaves the board alone: after so many seconds, and again and again. The clock
/// is the game's own.
class InGamePassedTimeManager {
public:
    static InGamePassedTimeManager& It();

    /// The stage has begun.
    void InitStartTime();
    void Clear();
    /// Every frame.
    void AdvancedTime();
    /// The player did something.
    void ResetInteractedTime();
    /// In seconds.
    float GetPassedInteractedTime() const;
    float GetPassedTimeFromStart() const;

    /// Callbacks for the same time are called together.
    void AddInteractedCallback(float inTime, Callback<> inCallback);
    void DeleteInteractedCallback(float inTime, const Callback<>& inCallback);

private:
    struct IdleCallback {
        float time;
        Event<> callbacks;
        /// Since the player did something.
        bool isCalled = false;
        /// All calls so far. The first one after an interaction comes after `time`, each further one after
        /// `time` * (callCount + 1), so that the calls before the interaction count as well.
        int callCount = 0;
    };

    std::vector<IdleCallback> _callbacks;
    bool _isRunning = false;
    double _startTime = 0, _interactedTime = 0;
};
