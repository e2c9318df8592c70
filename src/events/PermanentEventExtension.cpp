#include "events/PermanentEventExtension.h"
#include "foundation/helpers/TimeUtil.h"
#include "server/data/statics/Statics.h"

using ServerStatics::PermanentEvent;

namespace PermanentEventExtension {
namespace {
template <class F> Rows Filter(const Table& inTarget, EEventId inEventId, F inHolds)
{
    const DateTime now = TimeUtil::GetDateTimeNowTimeZone();
    return inTarget.All([&](const PermanentEvent& inRow) {
        return inRow.event_id == inEventId && std::invoke(inHolds, inRow, now);
    });
}

const PermanentEvent* First(const Rows& inRows)
{
    return inRows.empty() ? nullptr : inRows.front();
}
} // namespace

Rows GetEnableList(const Table& inTarget, EEventId inEventId)
{
    return Filter(inTarget, inEventId, &PermanentEvent::IsEnabled);
}

Rows GetEnableListForUI(const Table& inTarget, EEventId inEventId)
{
    return Filter(inTarget, inEventId, &PermanentEvent::IsUIEnabled);
}

Rows GetCandidateList(const Table& inTarget, EEventId inEventId)
{
    return Filter(inTarget, inEventId, [](const PermanentEvent& inRow, DateTime inNow) {
        return inNow < inRow.start() && inRow.CheckWeek(inNow) && inRow.CheckEnabledDate(inNow);
    });
}

const PermanentEvent* FirstEnabled(EEventId inEventId)
{
    return First(GetEnableList(Statics::Instance().permanent_event, inEventId));
}

const PermanentEvent* FirstEnabledForUI(EEventId inEventId)
{
    return First(GetEnableListForUI(Statics::Instance().permanent_event, inEventId));
}
} // namespace PermanentEventExtension
