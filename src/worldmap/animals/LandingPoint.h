#pragma once
#include "engine/Component.h"

/// A perch on a thing of the town. Not built yet: nobody lands.
class LandingPoint : public Component {};

class LandingPointManager {
public:
    void Register(const std::vector<Ref<LandingPoint>>&) {}
    void Unregister(const std::vector<Ref<LandingPoint>>&) {}
};
