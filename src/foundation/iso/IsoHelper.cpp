/*
 * Passes arrivals, moves and removals on to the sorting strategy and has it sort at most once per
 * update, however many things moved. Without a strategy the calls only log.
 */
#include "foundation/iso/IsoHelper.h"
#include "base/Log.h"
#include "foundation/lifetimes/KeptInstance.h"

COMPONENT(IsoHelper);

IsoHelper& IsoHelper::it()
{
    return KeptInstance<IsoHelper>("IsoHelper");
}

void IsoHelper::SetIsoAngle(float inAngle)
{
    IsoConfig::ProjectionAngle = _isoAngle = std::clamp(inAngle, 0.f, 90.f);
}

void IsoHelper::Resolve(Ref<IsoTransform> inTransform)
{
    _dirty = true;
    SortingStrategy ? SortingStrategy->Resolve(inTransform) : Log::Info("Missing SortingStrategy");
}

void IsoHelper::Remove(Ref<IsoTransform> inTransform)
{
    // A removal does not set _dirty, so it causes no sort by itself.
    SortingStrategy ? SortingStrategy->Remove(inTransform) : Log::Info("Missing SortingStrategyt");
}

void IsoHelper::OnUpdate()
{
    // The mark is cleared before sorting, so a Resolve during Sort leads to another sort in the
    // next update.
    if (std::exchange(_dirty, false))
        SortingStrategy ? SortingStrategy->Sort() : Log::Info("Missing SortingStrategy");
}
