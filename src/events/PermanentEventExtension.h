#pragma once
#include "server/data/rows/PermanentEvent.h"
#include "server/data/statics/StaticTable.h"

/// Which rows of a roulette, a special offer or the cash tree hold now, on the server's clock.
namespace PermanentEventExtension {
using EEventId = ServerStatics::PermanentEvent::EEventId;
using Table = StaticTable<&ServerStatics::PermanentEvent::id>;
using Rows = std::vector<const ServerStatics::PermanentEvent*>;

/// Those that can be played, and those that are to be seen.
Rows GetEnableList(const Table& inTarget, EEventId inEventId);
Rows GetEnableListForUI(const Table& inTarget, EEventId inEventId);
/// Those that begin later today.
Rows GetCandidateList(const Table& inTarget, EEventId inEventId);

/// The first of them in the game's own table; nullptr when there is none.
const ServerStatics::PermanentEvent* FirstEnabled(EEventId inEventId);
const ServerStatics::PermanentEvent* FirstEnabledForUI(EEventId inEventId);
} // namespace PermanentEventExtension
