#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

/// Starts the stage and its music when the scene is there. The robot cleaner's first stage begins with a
/// film.
class InGameLoader : public MRVBehaviour {
public:
    static constexpr const char* CLEANER_OPENING_EFFECT_PATH =
        "Prefabs/Effects/InGame/MissionObjects/ScavengerObject/CleanerOpeningEffect";

protected:
    void OnStart() override;

private:
    void OnInit();
    void OpenWhenReady();

    bool _hasFilm = false;
    /// The set-up, and the film.
    int _awaitedCount = 1;
};
