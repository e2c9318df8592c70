#pragma once
#include "base/Common.h"

/// A thread beside the game's, for what would hold up a frame: saving, reading, unpacking. Its jobs run one
/// after the other. They may log and use files, but nothing that lives in the game: no scene objects, handles
/// or callbacks.
namespace Worker {
/// inDone runs on the worker as well, also after a job that failed with an error, which is logged.
void Run(std::function<void()> inJob, std::function<void()> inDone = {});
/// Waits until all jobs are done.
void Finish();
} // namespace Worker
