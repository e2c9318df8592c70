#pragma once
#include "engine/Component.h"

/// An animal that lives on a thing of the town. Not built yet.
class StationaryAnimal : public Component {
public:
    void OnTouchSKA() {}
};
