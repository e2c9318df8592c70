#pragma once
#include "engine/Component.h"

/// Marks the missions' button when there are new ones. Not built yet.
class WorldMapMissionButton : public Component {
public:
    struct SetMissionNewIcon {};
};
