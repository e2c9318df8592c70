#pragma once

class StageData;

/// Where the gravity of a level leads its blocks.
namespace LevelStreams {
/// Blocks that leave the cell can come back to it, straight on or by rolling to the side.
bool RunsInCircle(const StageData& inLevel, int inIndex);
} // namespace LevelStreams
