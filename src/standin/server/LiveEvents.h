#pragma once
#include "standin/server/PlayerCall.h"

/// What the other calls need to know of the live events.
namespace LiveEvents {
/// The rows of "events" that are enabled, run now, and haven't rewarded this player in their present run.
std::vector<const Json*> Open(const PlayerCall& inCall);
void TellCampaigns(const PlayerCall& inCall);
/// How often he has bought a row of "payment" from that date on.
int PurchasesSince(const PlayerCall& inCall, const Json& inPayment, const std::string& inDate);
} // namespace LiveEvents
