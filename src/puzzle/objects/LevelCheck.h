#pragma once

class StageData;

/// Levels come from outside. A thing in one that couldn't work is taken out of it and of its goals, with an
/// error line that says what is wrong and where; the rest can be played.
namespace LevelCheck {
/// False when there was something to mend.
bool Mend(StageData& ioLevel);
/// For who makes levels: an error line for each goal that asks for more than the level can give, for each
/// pretzel that nobody can break, for each bush whose bunny nobody can catch, and for each drone and warp
/// that never does anything. It can be played all the same.
bool CanBeWon(const StageData& inLevel);
} // namespace LevelCheck
