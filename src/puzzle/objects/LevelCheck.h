#pragma once

class StageData;

/// Levels come from outside. A thing in one that couldn't work is taken out of it, with an error line that
/// says what is wrong and where; the rest can be played.
namespace LevelCheck {
void Mend(StageData& ioLevel);
}
