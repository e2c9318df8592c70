#pragma once
#include "base/Callback.h"

/// Tells the server of the clear that `InGameDataManager` keeps, together with the axes that it hasn't heard
/// of, until it has answered. What gets lost is sent again when the player has read the text. What is refused
/// goes once more without the axes, and is then given up.
namespace StageClearReport {
/// Calls back with whether the server knows the clear now.
void Send(bool inNotOfferHeartReward, const std::string& inLostText, Callback<bool> inOnDone);
} // namespace StageClearReport
