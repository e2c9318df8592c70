#pragma once
#include "engine/SceneObject.h"

/// Lets animals come and go. Not built yet: none comes.
class FlyingAnimalManager : public Tracked {
public:
    FlyingAnimalManager(Ref<SceneObject> /*inContainer*/, Ref<SceneObject> /*inPoolContainer*/) {}
    void AdvanceTime(float) {}
    void Clear() {}
};
