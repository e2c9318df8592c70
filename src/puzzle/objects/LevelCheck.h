#pragma once

class StageData;

/// Levels come from outside. A thing in one that couldn't work is taken out of it and of its goals, with an
/// error line that says what is wrong and where; the rest can be played.
namespace LevelCheck {
/// False when there was something to mend.
bool Mend(StageData& ioLevel);
}
