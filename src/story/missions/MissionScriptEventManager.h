#pragma once
#include "base/Callback.h"

/// Plays a mission and tells the server of it. Not built yet: it calls back at once, and nothing has
/// happened.
class MissionScriptEventManager {
public:
    static MissionScriptEventManager& Instance()
    {
        static MissionScriptEventManager manager;
        return manager;
    }
    void StartMission(Callback<> inCallback, int /*inAreaId*/, const std::string& /*inMissionId*/)
    {
        inCallback();
    }
    void GotoMissionReady(Callback<bool> inCallback, const std::string& /*inMissionId*/, bool /*inByAdmin*/)
    {
        inCallback(false);
    }
    bool playingEvent() const { return false; }
    bool IsFastForward() const { return false; }
    void SetFastFoward(bool) {}
};
