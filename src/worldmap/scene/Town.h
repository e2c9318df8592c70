#pragma once
#include "engine/Component.h"
#include "engine/Geometry.h"

/// The ground of the small town: grass, and paths of sand that meet at the fountain.
class Town : public Component {
protected:
    void OnCreate() override;
};
