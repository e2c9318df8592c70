#pragma once
#include "puzzle/cells/InPlay.h"

/// What the goal keeper shows on the screen and has to know of it: the goal panel and the counters beside it.
class MissionPanel : public InPlay<MissionPanel> {
public:
    virtual ~MissionPanel() = default;

    /// The count shown for a goal; -1 when the panel has no such goal.
    virtual int GetMissionItemCurrentUICount(int /*inKey*/) const { return -1; }
    virtual void UpdateMission(int /*inKey*/, int /*inCount*/) {}
    virtual void UpdateTurn(int /*inCount*/) {}
    virtual void UpdateTime(float /*inSeconds*/) {}
    /// A popup lies over the stage.
    virtual bool IsCovered() const { return false; }
};
