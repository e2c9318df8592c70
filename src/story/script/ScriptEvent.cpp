/*
 * Loads a scene from Lua and plays its events in the order that their triggers set. SetScript runs
 * the script's functions and reads the resulting table into _events. StartEvent begins the events
 * without triggers; an event that completes is only noted down, and the next Update starts those
 * that waited for it. When nothing plays and nothing new is due, the run ends through Report,
 * which removes the props and calls the owner back.
 */
#include "story/script/ScriptEvent.h"
#include "app/popups/SimplePopup.h"
#include "base/Lists.h"
#include "base/Log.h"
#include "engine/Clock.h"
#include "engine/script/LuaState.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "story/script/BaseScriptEventData.h"

namespace {
// The log gets every complaint, the popup appears only in development builds and without the
// prefix.
void Complain(std::string_view inWho, std::string_view inError, std::string_view inLogPrefix = "")
{
    const std::string text = Text::Format("[{0}] {1}", inWho, inError);
    Log::Error(std::string(inLogPrefix) + text);
    if (MrvBuildSettings::IsDev())
        SimplePopup::Alert(text);
}

void Call(LuaState& ioScript, const LuaState::Path& inPath, std::optional<std::string_view> inArgument,
          std::string_view inWho)
{
    try {
        ioScript.Call(inPath, inArgument);
    } catch (const LuaError& error) {
        Complain(inWho, error.what());
    }
}
} // namespace

// ---- Loading

bool ScriptEvent::SetScript(LuaState* inScript, const std::string& inScriptName)
{
    _scriptName = inScriptName;
    // Must come before _script is set, because ResetData empties it.
    ResetData();
    if (!inScript)
        return false;
    _script = inScript;
    CallGrobalScript(BEGIN_EVENT, _scriptName);
    CallTargetScript(SCRIPT_START);
    CallTargetScript(RUN_COMPILED_SCRIPT);
    bool isRead = true;
    try {
        ProgressEvents();
    } catch (const std::exception& error) {
        // Drops the events read so far, so that no half scene can play. Clear leaves _script
        // alone, which the call of END_EVENT below still needs.
        Clear();
        Complain(_scriptName, error.what(), "Event Error : ");
        isRead = false;
    }
    CallGrobalScript(END_EVENT);
    // True means that reading threw nothing; a script whose event table is nil gives true as well.
    return isRead;
}

void ScriptEvent::CallGrobalScript(const char* inFunction, std::optional<std::string_view> inArgument)
{
    if (_script->HasFunction({inFunction}))
        Call(*_script, {inFunction}, inArgument, "Grobal");
    else
        Log::Info(Text::Format("The story has no function {0}", inFunction));
}

void ScriptEvent::CallTargetScript(const char* inFunction)
{
    const auto pathOf = [this](const char* inName) {
        return LuaState::Path{"ScriptSet", _scriptName, inName};
    };
    if (_script->HasFunction(pathOf(inFunction)))
        Call(*_script, pathOf(inFunction), {}, _scriptName);
    else if (inFunction == std::string_view(SCRIPT_START) &&
             !_script->HasFunction(pathOf(RUN_COMPILED_SCRIPT)))
        Complain(_scriptName, "There is no such script.");
}

void ScriptEvent::ProgressEvents()
{
    if (!_script->HasFunction({GET_EVENT}))
        return Log::Error(Text::Format("The story has no function {0}", GET_EVENT));
    // Called directly and not through the helper Call, which would swallow the error; here it has
    // to reach the caller.
    const LuaValue table = _script->Call({GET_EVENT}, _scriptName);
    if (table.IsNil())
        return Log::Error("루아 코드에 Events = {}를 추가해 주세요.");
    if (!table.IsTable())
        throw std::invalid_argument("its events are no table");
    _events.clear();
    for (const auto& [id, entry] : table.Members()) {
        // ConvertToLong would also accept text and flags as ids, so they are turned away first.
        if (!id.Number())
            throw std::invalid_argument("the id of an event is no number");
        AddEvent(EventParameters::ConvertToLong(id), entry);
    }
}

void ScriptEvent::AddEvent(int64_t inId, const LuaValue& inEntry)
{
    // Keys of a Lua table are unique, but ids are rounded: 2 and 2.4 both become 2. The one read
    // first stays, and loading goes on.
    if (_events.Has(inId))
        return SimplePopup::Alert(
            Text::Format("{0}에 {1} 아이디가 중복으로 들어가 있습니다!", _scriptName, inId), {},
            {.titleText = "!"});
    const std::string name = EventParameters(inEntry).Convert("eventFunctionName");
    const ScriptEventKind* kind = ScriptEventKind::Find(name);
    if (!kind)
        EventParameters::Refuse(name, "kind of event");
    const auto event = kind->make();
    event->Initialize(*kind, inId, inEntry["prevIds"], inEntry["events"], *this,
                      {this, &ScriptEvent::OnEachEventComplete});
    // Stored only after Initialize, so an event that throws there never gets into the scene.
    _events[inId] = event;
}

// ---- Running

// An event that fails must not hold the town for ever.
template <class F> void ScriptEvent::Guard(const BaseScriptEventData& inEvent, F inCall)
{
    try {
        inCall();
    } catch (const std::exception& error) {
        Log::Error(
            Text::Format("[{0}]Event Error : {1}: {2}", _scriptName, inEvent.Kind().name, error.what()));
        // Counts the failed event as complete, so those that wait for it still start. If it had
        // reported itself before it threw, the second report is ignored.
        OnEachEventComplete(inEvent.eventId);
    }
}

// Over a copy: what an event sets off may end the run, and load the next.
template <class F> bool ScriptEvent::StartAll(F inIsDue)
{
    bool hasStarted = false;
    for (const auto& [id, event] : std::vector(_events.begin(), _events.end())) {
        // _isPlaying is asked again for each event, since the one before may have ended the run.
        if (!_isPlaying || !inIsDue(*event) || Lists::Has(_completeIds, id) || Lists::Has(_playingIds, id))
            continue;
        hasStarted = true;
        // Noted before Play, because an event may complete within it, and that takes the id out
        // again. The other way round the id would stay and the run would never end.
        _playingIds.push_back(id);
        Guard(*event, [&] { event->Play(); });
    }
    return hasStarted;
}

void ScriptEvent::StartEvent(Callback<bool> inCallback)
{
    // Comes first, as it would wipe the flag and the callback set below. It keeps _events, so a
    // loaded scene can start.
    ResetData();
    _isPlaying = _isStarted = true;
    _completeEventCallback = std::move(inCallback);
    if (StartAll([](auto& inEvent) { return inEvent.IsFirstEvent(); }))
        return;
    Log::Error(Text::Format("[{0}] THIS SCRIPT EVENT HAS NO EVENT.", _scriptName));
    Stop();
}

void ScriptEvent::Update()
{
    // Say 2 waits for 1. Once 1 is complete, the next Update starts 2; once 2 is complete, the
    // next one finds nothing to start and checks for the end. An event whose triggers never
    // complete doesn't hold up that end.
    if (_isPlaying && std::exchange(_eachComplete, false) &&
        !StartAll([this](auto& inEvent) { return inEvent.CheckTrigger(_completeIds); }))
        CheckCompleteEvent();
    // Events may complete or end the run while others are updated, so the loop goes over a copy
    // and skips ids that no longer play.
    _updatedIds = _playingIds;
    for (const int64_t id : _updatedIds)
        if (Lists::Has(_playingIds, id)) {
            // A shared pointer of its own keeps the event alive even if its update clears the
            // scene.
            const auto event = _events[id];
            Guard(*event, [&] { event->Update(Clock::Delta()); });
        }
}

void ScriptEvent::OnEachEventComplete(int64_t inId)
{
    if (Lists::Has(_completeIds, inId))
        return;
    if (!_events.Has(inId)) {
        Stop();
        return Complain(_scriptName, Text::Format("There is no event {0}.", inId), "Event Error : ");
    }
    _completeIds.push_back(inId);
    std::erase(_playingIds, inId);
    _eachComplete = true;
}

// ---- Ending

void ScriptEvent::CheckCompleteEvent()
{
    // Set before Report, so that the owner finds the scene no longer playing when he is called.
    _isPlaying = !_playingIds.empty();
    if (!_isPlaying)
        Report(true);
}

void ScriptEvent::SkipAllEvents()
{
    // A copy, because each skipped event takes its id out of _playingIds. Events that still wait
    // are not started.
    for (const int64_t id : std::vector(_playingIds))
        if (const auto* event = _events.Find(id))
            Guard(**event, [&] { (*event)->Skip(); });
    Stop();
}

// The owner hears of it last: he may start the next run, or drop this scene.
void ScriptEvent::Report(bool inIsComplete)
{
    PostProcessing();
    // Taken out first, because ResetData would drop it, and the owner may set a new one from
    // within the call.
    const auto callback = std::exchange(_completeEventCallback, {});
    if (!inIsComplete)
        ResetData();
    callback(inIsComplete);
}

void ScriptEvent::PostProcessing() const
{
    std::vector<PropEvent*> props;
    for (const auto& [id, event] : _events)
        if (const auto prop = dynamic_cast<PropEvent*>(event.get()))
            props.push_back(prop);
    // false sorts before true, then the id decides: figures 5 and 3 with particle 1 go in the
    // order 3, 5, 1. Props that never played are in the list too, so Destroy must cope with them.
    std::ranges::sort(props, {},
                      [](PropEvent* inProp) { return std::pair(inProp->IsParticle(), inProp->eventId); });
    std::ranges::for_each(props, &PropEvent::Destroy);
}

void ScriptEvent::ResetData()
{
    _playingIds.clear();
    _completeIds.clear();
    _completeEventCallback = {};
    _script = nullptr;
    _isPlaying = false;
}

void ScriptEvent::Clear()
{
    _events.clear();
    _completeIds.clear();
    _playingIds.clear();
}
