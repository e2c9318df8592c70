#pragma once
#include "base/Callback.h"

/// After a request that failed without the server's no: it may have given a prize all the same. Reads anew
/// what the player owns and has used up, and calls back when that has come. Does nothing after a refusal.
void CatchUpAfterSilence(Callback<> inOnCaughtUp = {});
