#pragma once
#include "worldmap/animals/AnimalContainer.h"
#include "worldmap/animals/FlyingAnimal.h"

using FlyingAnimalContainer = AnimalContainer<FlyingAnimal>;

/// Sets the birds and butterflies out, once, when the town is loaded. One that leaves isn't replaced.
class FlyingAnimalManager : public AnimalManager<FlyingAnimal> {
public:
    /// Unless the server's settings have said otherwise.
    static inline int BIRD_COUNT = 5, BUTTERFLY_COUNT = 5;

    FlyingAnimalManager(Ref<SceneObject> inContainer, Ref<SceneObject> inPoolContainer);
    void AdvanceTime(float inDeltaTime);

private:
    void LoadObject(FlyingAnimal::Type inType, int inCount, Ref<SceneObject> inPoolContainer);
};
