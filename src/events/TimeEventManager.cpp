#include "events/TimeEventManager.h"
#include "foundation/helpers/TimeUtil.h"

COMPONENT(TimeEventManager);

namespace {
constexpr const char* UPDATE_KEY = "Co_Update";
}

void TimeEventManager::AddEvent(EType inType, int inId, DateTime inStartTime, DateTime inEndTime)
{
    AddEvent(NameOf(inType), inId, inStartTime, inEndTime);
}

void TimeEventManager::AddEvent(const std::string& inType, int inId, DateTime inStartTime, DateTime inEndTime)
{
    Insert({inType, inId, inStartTime, EState::START});
    Insert({inType, inId, inEndTime, EState::END});
    Play();
}

void TimeEventManager::AddEvent(int inId, DateTime inStartTime, const ::Callback<int, EState>&)
{
    if (std::ranges::count(_eventList, inId, &TimeEvent::EventId) > 0)
        return Log::Error(Text::Format("[{0}] 시간 이벤트가 이미 등록되어 있습니다.", inId));
    Insert({"", inId, inStartTime, EState::START});
    Play();
}

// Behind those of the same moment.
void TimeEventManager::Insert(TimeEvent inEdge)
{
    const auto place = std::ranges::upper_bound(_eventList, inEdge.TargetTime, {}, &TimeEvent::TargetTime);
    _eventList.insert(place, std::move(inEdge));
}

void TimeEventManager::RemoveEvent(const std::string& inType, int inId)
{
    std::erase_if(_eventList,
                  [&](const TimeEvent& inEdge) { return inEdge.Type == inType && inEdge.EventId == inId; });
    Play();
}

void TimeEventManager::Clear()
{
    _eventList.clear();
    Stop();
}

void TimeEventManager::Play()
{
    Stop();
    StartRoutine(Co_Update(), UPDATE_KEY);
}

void TimeEventManager::Stop()
{
    StopRoutine(UPDATE_KEY);
}

// It watches the clock: a sum of frame times would fall behind in a wait of hours, and in the background.
Routine TimeEventManager::Co_Update()
{
    for (;;) {
        UpdateEvent(TimeUtil::GetDateTimeNowTimeZone());
        if (_eventList.empty())
            co_return;
        co_await NextFrame{};
    }
}

// What is due leaves the list before anybody hears of it: a listener who changes the list starts the routine
// anew, which mustn't tell the same again.
void TimeEventManager::UpdateEvent(DateTime inCurrentTime)
{
    const auto later = std::ranges::upper_bound(_eventList, inCurrentTime, {}, &TimeEvent::TargetTime);
    const std::vector<TimeEvent> due(_eventList.begin(), later);
    _eventList.erase(_eventList.begin(), later);
    for (const TimeEvent& edge : due)
        Callback(edge.Type, edge.EventId, edge.State);
}
