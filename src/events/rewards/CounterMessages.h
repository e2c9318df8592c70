#pragma once

// Have the counters of the top bar show another number for a while: rewards lie in the model before their
// icons have flown to the counter. With `isPlayAnim` the counter swells.

struct MessageCashCount {
    int Count = 0;
    bool isPlayAnim = false;
};

struct MessageHeartCount {
    int Count = 0;
    bool isPlayAnim = false;
    /// Hearts that the server has given and the counter doesn't show yet.
    int fakeValue = 0;
};
