#pragma once
#include "base/Callback.h"
#include "engine/Geometry.h"

class Component;

/// How a waterway carries pads and pretzels. Without one to carry, both call back at once.
namespace Drift {

/// Of what has drifted: just in front of its layer.
constexpr float DEPTH = -1;

void Flow(Ref<Component> inThing, Vec3 inTo, float inSeconds, Callback<> onArrived);
/// Shrinks away, and grows again on a cell; it has arrived when it begins to grow.
void SinkRise(Ref<Component> inThing, int inRisingIndex, float inSeconds, Callback<> onArrived);

} // namespace Drift
