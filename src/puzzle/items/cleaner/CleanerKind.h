#pragma once

/// All in which the common cleaner and the red one look and sound different.
struct CleanerKind {
    /// In the names of motions: 0 for the common one, 1 for the red one.
    int number;
    /// Sprites of `InGameResourceManager`.
    const char *block, *dish, *track, *fill, *head, *beam;
    const char *orbState, *chargeState, *trailState;
    const char *chargeSound, *placeSound, *aimSound;

    /// That of this run of the stage.
    static const CleanerKind& Current();
};
