/*
 * Moves a component over the water, either in a straight line or by shrinking it on one cell and
 * growing it on another.
 */
#include "puzzle/objects/water/Drift.h"
#include "engine/Component.h"
#include "engine/motion/Tween.h"
#include "puzzle/cells/Coordinate.h"

void Drift::Flow(Ref<Component> inThing, Vec3 inTo, float inSeconds, Callback<> onArrived)
{
    if (!inThing)
        return onArrived();
    Tween::LocalMove(inThing->transform(), inTo, inSeconds).OnComplete(std::move(onArrived));
}

void Drift::SinkRise(Ref<Component> inThing, int inRisingIndex, float inSeconds, Callback<> onArrived)
{
    if (!inThing)
        return onArrived();
    Transform& place = inThing->transform();
    // With 0.3 seconds, it arrives after 0.3 and has its full size after 0.6. The jump to the new
    // cell happens at scale 0, where it is not seen.
    Tween::Scale(place, 0, inSeconds).SetEase(EEase::IN_BACK).OnComplete(&place, [=, &place] {
        place.SetLocalPosition({Coordinate::ToBlockPosition(inRisingIndex), DEPTH});
        Tween::Scale(place, 1, inSeconds).SetEase(EEase::IN_BACK);
        onArrived();
    });
}
