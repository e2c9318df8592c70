#pragma once
#include "base/Callback.h"
#include "story/script/EventParameters.h"

class BaseScriptEventData;
class ScriptEvent;
struct MissionOutcome;

/// A kind of event: the name by which scripts call it, and the names of its parameters, with blanks between.
struct ScriptEventKind {
    std::string_view name, params;
    std::shared_ptr<BaseScriptEventData> (*make)();

    template <class T> static constexpr ScriptEventKind Of(std::string_view inName, std::string_view inParams)
    {
        return {inName, inParams,
                []() -> std::shared_ptr<BaseScriptEventData> { return std::make_shared<T>(); }};
    }
    /// nullptr when there is none.
    static const ScriptEventKind* Find(std::string_view inName);
    static std::vector<const ScriptEventKind*> All();
};
/// The file of each family lists its kinds.
extern const std::span<const ScriptEventKind> ACTOR_KINDS, CAMERA_KINDS, FLOW_KINDS, OBJECT_KINDS,
    PANEL_KINDS, PROP_KINDS, TALK_KINDS;

/// One thing that happens in a scene. It is read once, plays at most once, and says once that it is complete.
class BaseScriptEventData : public Tracked {
public:
    /// Throws when the tables can't be read.
    void Initialize(const ScriptEventKind& inKind, int64_t inId, const LuaValue& inTriggerIds,
                    const LuaValue& inParameters, const ScriptEvent& inParent,
                    Callback<int64_t> inOnComplete);

    bool IsFirstEvent() const { return triggerEventIds.empty(); }
    /// Whether all that it waits for is among them; never for a first event.
    bool CheckTrigger(const std::vector<int64_t>& inCompletedIds) const;

    virtual void Play() { OnComplete(); }
    /// In each frame from `Play` until it is complete.
    virtual void Update(float /*inDeltaTime*/) {}
    /// Comes to its end at once.
    virtual void Skip() { OnComplete(); }
    /// Adds what it changes for good, whether it has played or not.
    virtual void Replay(MissionOutcome& /*ioOutcome*/) const {}

    const ScriptEventKind& Kind() const { return *_kind; }
    std::vector<std::string> GetParams() const;

    int64_t eventId = 0;
    std::vector<int64_t> triggerEventIds;

protected:
    virtual void Parse(const EventParameters&) {}
    virtual void OnComplete() { std::exchange(_completeCallback, {})(eventId); }
    /// For whoever calls back at the end of the work, with whatever he has to say.
    template <class... Args> Callback<Args...> Completion()
    {
        return {this, [this](Args...) { OnComplete(); }};
    }
    /// Makes an id of the script one that no scene beside this one has.
    std::string OwnId(const std::string& inCustumeId) const;

private:
    const ScriptEventKind* _kind = nullptr;
    const ScriptEvent* parent = nullptr;
    Callback<int64_t> _completeCallback;
};

/// An event that takes a character away from whatever else he does.
struct I_HasActor {
    std::string ActorName;
};

/// An event that puts something into the town for as long as its scene runs.
class PropEvent : public BaseScriptEventData {
public:
    virtual void Destroy() = 0;
    /// At the end of a scene its figures are taken away first, then its particles.
    virtual bool IsParticle() const = 0;
};
