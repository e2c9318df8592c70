#pragma once
#include "engine/SceneObject.h"

/// Lets animals come and go. Not built yet: none comes.
class WalkingAnimalManager : public Tracked {
public:
    WalkingAnimalManager(Ref<SceneObject> /*inContainer*/, Ref<SceneObject> /*inPoolContainer*/) {}
    void AdvanceTime(float) {}
    void Clear() {}
};
