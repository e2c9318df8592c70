#pragma once
#include "worldmap/animals/AnimalContainer.h"
#include "worldmap/animals/WalkingAnimal.h"

using WalkingAnimalContainer = AnimalContainer<WalkingAnimal>;

/// Now and then lets a deer or a raccoon come by, at one of the places that the map names.
class WalkingAnimalManager : public AnimalManager<WalkingAnimal> {
public:
    /// Of each kind at a time.
    static constexpr int ACTIVE_COUNT = 1;

    WalkingAnimalManager(Ref<SceneObject> inContainer, Ref<SceneObject> inPoolContainer);
    void LoadObject(WalkingAnimal::Type inType, Ref<SceneObject> inPoolContainer);
    void AdvanceTime(float inDeltaTime);

private:
    float _timeSinceLastAppearance = 0, _idleTime = 0;
};
