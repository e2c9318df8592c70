#pragma once
#include "engine/Component.h"
#include "story/script/ScriptEvent.h"

class ServerCall;
struct MissionOutcome;

/// Plays the scene of a mission, and then tells the server of it in one batch: a mission is done whole or not
/// at all. What the batch says comes from a replay of the scene's events, never from what happened on the
/// screen. Missions that follow by themselves are played next, also those of the next area.
class MissionScriptEventManager : public Component {
public:
    static MissionScriptEventManager& Instance();

    // ---- Each of these calls back when the last mission of the chain is done, or when a script can't be
    // loaded; never after the server has refused, which leads to the title

    /// Takes the town over. The caller gives the bars and the fingers back.
    void StartMission(Callback<> inCallback, int inAreaId, const std::string& inMissionId);
    void StartConnectedMission(Callback<> inCallback, int inAreaId, const std::string& inMissionId);
    void MissionComplete(Callback<> inCallback, int inAreaId, const std::string& inMissionId);
    void GoToNextAreaAndStartScript(Callback<> inCallback, int inAreaId);

    /// Makes the town at the server that of a player who has done all missions before this one. False when
    /// that can't be done, because there is no such mission or a script can't be read: nothing has changed
    /// then.
    bool GotoMissionReady(Callback<bool> inCallback, const std::string& inMissionId, bool inByAdmin);

    /// The whole game runs twice as fast.
    void SetFastFoward(bool inIsOn);
    bool IsFastForward() const { return _isFastForward; }

    // ---- The scene

    /// False when there is no such mission, or its script can't be read.
    bool LoadEventByMissionId(const std::string& inMissionId);
    bool LoadEventFromPackage(const std::string& inScriptName);
    void StartEvent(Callback<bool> inCompleteCallback);
    void Updater(float) { _scriptEvent.Update(); }
    void SkipAllEvents() { _scriptEvent.SkipAllEvents(); }
    void StopAllEvents();
    void Clear();
    /// Adds what the loaded scene leaves behind: to a batch, or to what other scenes have left.
    void GetUpdateObjectJson(std::vector<ServerCall>& ioBatch) const;
    void GetUpdateObjectJsonData(MissionOutcome& ioOutcome) const;

    bool playingEvent() const { return _scriptEvent.PlayingEvent(); }
    const ScriptEvent::Events& PlayDataList() const { return _scriptEvent.PlayDataList(); }
    const std::vector<int64_t>& CompletePlayDataIds() const { return _scriptEvent.CompletePlayDataIds(); }
    const std::vector<int64_t>& PlayingPlayDataIds() const { return _scriptEvent.PlayingPlayDataIds(); }

protected:
    void OnDestroy() override { RemoveUpdater(); }

private:
    void PlayLoaded(Callback<> inCallback, int inAreaId, const std::string& inMissionId);
    void GoOnAfter(Callback<> inCallback, int inAreaId, const std::string& inMissionId);
    void Send(const ServerCall& inCall, Callback<> inOnAccepted, std::string (*inExcuse)());
    void RemoveUpdater();

    ScriptEvent _scriptEvent;
    bool _isFastForward = false;
};
