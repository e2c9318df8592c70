#pragma once
#include "base/Event.h"

// What the puzzle tells the level editor during a play test. Without the editor nobody listens.

/// A line for its log.
struct MessageEditorLog {
    std::string text;
    bool isError = false;
};

/// A robot cleaner has landed: so many were made in this run.
struct MessageCleanerCreated {
    int count;
};

/// The puzzle would go back to the world map.
struct MessagePlayTestLeft {};
