/*
 * Turns one entry of a script's event table into an object that waits for its triggers. Find gives
 * the kind for a name; Initialize ties the new event to its scene and lets it read its own
 * parameters. From then on CheckTrigger tells from the completed ids whether the event is due.
 */
#include "story/script/BaseScriptEventData.h"
#include "base/Lists.h"
#include "story/script/ScriptEvent.h"

std::vector<const ScriptEventKind*> ScriptEventKind::All()
{
    std::vector<const ScriptEventKind*> kinds;
    for (const auto family :
         {ACTOR_KINDS, CAMERA_KINDS, FLOW_KINDS, OBJECT_KINDS, PANEL_KINDS, PROP_KINDS, TALK_KINDS})
        for (const ScriptEventKind& kind : family)
            kinds.push_back(&kind);
    return kinds;
}

const ScriptEventKind* ScriptEventKind::Find(std::string_view inName)
{
    // Gathered on the first call and kept. The pointers lead into the families' own arrays, not
    // into copies.
    static const auto KINDS = All();
    const auto found = std::ranges::find(KINDS, inName, &ScriptEventKind::name);
    return found == KINDS.end() ? nullptr : *found;
}

void BaseScriptEventData::Initialize(const ScriptEventKind& inKind, int64_t inId,
                                     const LuaValue& inTriggerIds, const LuaValue& inParameters,
                                     const ScriptEvent& inParent, Callback<int64_t> inOnComplete)
{
    _kind = &inKind;
    parent = &inParent;
    eventId = inId;
    if (!inTriggerIds.IsTable())
        throw std::invalid_argument(Text::Format("event {0} has no prevIds", inId));
    for (const LuaValue& id : inTriggerIds.Items())
        triggerEventIds.push_back(EventParameters::ConvertToLong(id));
    _completeCallback = std::move(inOnComplete);
    // Parse comes last, because an event may already call OwnId there, which reads the parent.
    Parse(EventParameters(inParameters));
}

bool BaseScriptEventData::CheckTrigger(const std::vector<int64_t>& inCompletedIds) const
{
    // all_of is true for an empty list, so first events are ruled out beforehand. Triggers {1, 2}
    // are met by {2, 5, 1} but not by {1}.
    return !IsFirstEvent() && std::ranges::all_of(triggerEventIds, [&](int64_t inId) {
        return Lists::Has(inCompletedIds, inId);
    });
}

std::vector<std::string> BaseScriptEventData::GetParams() const
{
    return _kind->params.empty() ? std::vector<std::string>() : Text::Split(_kind->params, ' ');
}

// The sign keeps "a1" of scene 2 apart from "a" of scene 12.
std::string BaseScriptEventData::OwnId(const std::string& inCustumeId) const
{
    return inCustumeId + std::to_string(-int64_t(parent->Life().place));
}
