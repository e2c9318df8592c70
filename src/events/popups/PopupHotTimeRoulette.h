#pragma once
/// Not built yet.
struct PopupHotTimeRoulette {
    static int GetUsableEventId() { return -1; }
};
