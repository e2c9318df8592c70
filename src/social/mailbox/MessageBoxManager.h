#pragma once
/// Not built yet.
struct MessageBoxManager {
    static void UpdateMessageNewIcon() {}
};
