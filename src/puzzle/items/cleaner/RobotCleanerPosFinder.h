#pragma once
#include "base/Common.h"

/// Chooses the cells of new robot cleaners in the current level: those that it names, in turn, or any with a
/// colour on it.
class RobotCleanerPosFinder {
public:
    RobotCleanerPosFinder();

    /// -1 when there is none. The cell is taken until `RemoveCurrentTarget`.
    int GetAttackTarget();
    void RemoveCurrentTarget(int inIndex) { std::erase(_currentTargets, inIndex); }
    void Clear();

    /// One with a special block only when no colour is to be had.
    int GetRandomTarget() const;
    /// The first of the cells that will do, or -1.
    int GetTargetIndex(const std::vector<int>& inIndice, bool checkSpecialBlock) const;
    bool CheckTargetValid(int inIndex, bool checkSpecialBlock) const;

private:
    int TakePredefinedTarget();

    std::vector<int> _currentTargets, _predefinedIndice, _forbiddenIndice;
    size_t _predefinedTargetIndex = 0;
};
