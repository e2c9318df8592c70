#pragma once

namespace InGameManagerHandler {
/// The reset between two runs of a stage: closes the driver, then clears every manager of the puzzle, in a
/// fixed order. A restart keeps the pools and the items that the stage bars.
void Clear(bool isRestart);
} // namespace InGameManagerHandler
