#pragma once
#include "engine/Geometry.h"

struct BlockRemovalInfo;

/// The gauge that special blocks fill until a robot cleaner comes out. Not built yet: it stays empty.
class CleanerEnergyManager {
public:
    static CleanerEnergyManager& It()
    {
        static CleanerEnergyManager manager;
        return manager;
    }

    void Init() {}
    void Clear(bool /*isRestart*/) {}

    bool IsFull() const { return false; }
    bool IsCreatingCleaner() const { return false; }

    void CreateGaugeEnergy(const BlockRemovalInfo& /*inInfo*/) {}
    /// A special block of a chain fires: charges the gauge by a part of its unit at once, shows the number at
    /// the cell, 0.1 s later for each block before it, and lets the energy fly from there.
    void ChargeByCombo(int /*inIndex*/, int /*inComboCount*/, float /*inPart*/) {}
};
