#pragma once
#include "base/OrderedMap.h"
#include "foundation/MRVBehaviour.h"
#include "puzzle/session/MissionPanel.h"

class Block;

/// The goal panel. Collected blocks fly to it, and it counts them when they arrive. It has no picture yet.
class InGameMissionUI : public MRVBehaviour, public MissionPanel {
public:
    void Init();

    /// Brings a removed goal block here and calls its `OnArrivedAtUI`.
    void FlyBlock(Block& inBlock);
    /// It has arrived, and goes back to its pool.
    void UpdateMissionUI(Block& inBlock);
    int FlyingBlockCount = 0;

    /// What is left to collect, as shown; -1 when it is no goal.
    int GetMissionUIItemCount(int inType) const;

    int GetMissionItemCurrentUICount(int inKey) const override;
    void UpdateMission(int inKey, int inCount) override;
    bool IsCovered() const override;

private:
    /// By the keys of the goals.
    OrderedMap<int, int> _shown;
};
