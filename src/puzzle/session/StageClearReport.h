#pragma once
#include "base/Callback.h"

/// Tells the server of the axes that it hasn't heard of, and then of the clear that `InGameDataManager`
/// keeps, until it has answered. What gets lost is sent again when the player has read the text; what is
/// refused is given up.
namespace StageClearReport {
/// Calls back with whether the server knows the clear now.
void Send(bool inNotOfferHeartReward, const std::string& inLostText, Callback<bool> inOnDone);
} // namespace StageClearReport
