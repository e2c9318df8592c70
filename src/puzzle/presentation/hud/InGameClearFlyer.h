#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

/// A reward that flies to its counter, and is seen only on its way there.
class InGameClearFlyer : public MRVBehaviour {
public:
    void Fly(Vec3 inTarget, Callback<> onArrived = {});

    void Fields(FieldList& f) override { f("trail", _trailObject)("arrival", _arrivalParticleObject); }

private:
    void Vanish();

    Ref<SceneObject> _trailObject, _arrivalParticleObject;
};
