#pragma once
#include "base/Callback.h"
#include "base/OrderedMap.h"

class BaseScriptEventData;
class LuaState;
class LuaValue;

/// One scene: the events of a script, each of which starts when those that it waits for are complete.
///
/// An event may become complete anywhere, also inside its own `Play`. That only marks it; those that follow
/// start in the scan of the next `Update`.
class ScriptEvent : public Tracked {
public:
    using Events = OrderedMap<int64_t, std::shared_ptr<BaseScriptEventData>>;
    static constexpr const char *BEGIN_EVENT = "BeginEvent", *END_EVENT = "EndEvent", *GET_EVENT = "GetEvent",
                                *SCRIPT_START = "script_start", *SCRIPT_UPDATE = "script_update",
                                *SCRIPT_END = "script_end", *RUN_COMPILED_SCRIPT = "RunCompiledScript",
                                *EVENT_TABLE = "Events";

    ScriptEvent() = default;
    ScriptEvent(LuaState* inScript, const std::string& inScriptName) { SetScript(inScript, inScriptName); }

    /// Each run needs a load of its own. False, and no events, when they can't be read; a script that gives
    /// none leaves those of the last load.
    bool SetScript(LuaState* inScript, const std::string& inScriptName);
    /// Calls back once: true when the run has come to its end, false when it was stopped or has no beginning.
    void StartEvent(Callback<bool> inCallback);
    void Update();
    void Stop() { Report(false); }
    /// Those that play come to their end; those that wait never start.
    void SkipAllEvents();
    /// The first forgets the run, the second the events.
    void ResetData();
    void Clear();

    const std::string& ScriptName() const { return _scriptName; }
    bool PlayingEvent() const { return _isPlaying; }
    bool IsStarted() const { return _isStarted; }
    const Events& PlayDataList() const { return _events; }
    const std::vector<int64_t>& CompletePlayDataIds() const { return _completeIds; }
    const std::vector<int64_t>& PlayingPlayDataIds() const { return _playingIds; }

    // Steps of the load, which throw; and what an event calls.
    void ProgressEvents();
    void AddEvent(int64_t inId, const LuaValue& inEntry);
    void OnEachEventComplete(int64_t inId);

private:
    void CallGrobalScript(const char* inFunction, std::optional<std::string_view> inArgument = {});
    void CallTargetScript(const char* inFunction);
    template <class F> bool StartAll(F inIsDue);
    template <class F> void Guard(const BaseScriptEventData& inEvent, F inCall);
    void CheckCompleteEvent();
    void Report(bool inIsComplete);
    void PostProcessing() const;

    LuaState* _script = nullptr;
    std::string _scriptName;
    Events _events;
    std::vector<int64_t> _completeIds, _playingIds;
    /// Those that played as this update began: events start and end during it.
    std::vector<int64_t> _updatedIds;
    Callback<bool> _completeEventCallback;
    bool _isPlaying = false, _isStarted = false;
    /// Something has become complete since the last scan.
    bool _eachComplete = false;
};
