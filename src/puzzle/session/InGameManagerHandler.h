#pragma once

namespace InGameManagerHandler {
/// The reset between two runs of a stage: every manager of the puzzle, in a fixed order. A restart keeps the
/// pools and the items that the stage bars. The driver is closed before it.
void Clear(bool isRestart);
} // namespace InGameManagerHandler
