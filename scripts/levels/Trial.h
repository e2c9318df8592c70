#pragma once

class StageData;

/// Lets the ordinary player play a level so many times on the real board, without a window, and prints a line
/// on how it went. False when a game stood still.
bool RunTrial(const StageData& inLevel, int inGames);
