#pragma once
#include "base/DateTime.h"
#include "base/Log.h"
#include "foundation/lifetimes/Singleton.h"

/// Tells its listeners when the window of a live event opens and closes, on the server's local clock. These
/// are the window's edges; one that is over when it is added is told at once. Listeners may add and remove
/// windows.
class TimeEventManager : public Singleton<TimeEventManager> {
public:
    /// The table that an event stands in. Listeners hear its name.
    enum class EType { permanent_event, events };
    enum class EState { START, REMAINED, END };

    /// The type, the id, and which edge it is.
    Event<const std::string&, int, EState> Callback;

    void AddEvent(EType inType, int inId, DateTime inStartTime, DateTime inEndTime);
    void AddEvent(const std::string& inType, int inId, DateTime inStartTime, DateTime inEndTime);
    /// Adds only a start, without a type, unless that id is taken. `Callback` tells of it; inUnheard is never
    /// called.
    void AddEvent(int inId, DateTime inStartTime, const ::Callback<int, EState>& inUnheard);
    void RemoveEvent(const std::string& inType, int inId);
    void Clear();

    void Play();
    void Stop();
    /// Tells the edges up to that time, and forgets them.
    void UpdateEvent(DateTime inCurrentTime);

private:
    struct TimeEvent {
        std::string Type;
        int EventId;
        DateTime TargetTime;
        EState State;
    };
    void Insert(TimeEvent inEdge);
    Routine Co_Update();

    /// By their times.
    std::vector<TimeEvent> _eventList;
};

template <> struct EnumNames<TimeEventManager::EType> {
    using enum TimeEventManager::EType;
    static constexpr std::pair<std::string_view, TimeEventManager::EType> NAMES[] = {
        {"permanent_event", permanent_event}, {"events", events}};
};
