#pragma once

/// How the player's cash tree stands, for its popup and its banner.
namespace CashTreeStatus {
/// Published when the server has told of it anew.
struct MessageChanged {};

bool IsRunning();
bool WasCollectedToday();
/// How many times its price a thing is worth at this discount; 0 for what is free.
float Worth(int inDiscountPercent);
} // namespace CashTreeStatus
