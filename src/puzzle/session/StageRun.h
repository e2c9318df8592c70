#pragma once
#include "foundation/lifetimes/DelayedCall.h"

/// One run of a stage, from its set-up to its reset. What the stage does later carries the number of the run
/// and is dropped with it, so that nothing of an old run reaches the next one:
///
///     StageRun::Later(0.4f, {this, [=, this] { OnBlockRemoved(index); }});
namespace StageRun {
/// In seconds of the game's time. A delay of 0 or less calls inside the call.
DelayedCallObject Later(float inSeconds, Callback<> inCallback);
/// The reset: drops what was to come.
void End();
} // namespace StageRun
