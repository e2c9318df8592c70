#pragma once
#include "engine/Geometry.h"

/// Aims and sends the robot cleaner. Not built yet: it never starts.
class RobotCleanerManager {
public:
    static RobotCleanerManager& It()
    {
        static RobotCleanerManager manager;
        return manager;
    }

    void Init() {}
    void DisplayTargetEffect(int /*inSrcIndex*/, Vec2 /*inDragPos*/) {}
    void HideTargetEffect() {}
    bool ShootCleaner(int /*inSrcIndex*/, Vec2 /*inDragPos*/) { return false; }
    /// What it would take from where it is aimed.
    const std::vector<int>& RemovableIndice() const { return _removableIndice; }

private:
    std::vector<int> _removableIndice;
};
