#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class BlockAnimatorV2;

/// The orb that carries energy from where it was earned to the cleaner's gauge.
class CleanerEnergy : public MRVBehaviour {
public:
    /// It goes back to its factory by itself.
    void DisplayEffect(Vec3 inPos, Callback<> onArrived);
    void AnimateTrail();
    void StopTrail();
    void Clear() { sceneObject().Destroy(); }

protected:
    void OnHide() override;

private:
    void JumpToGauge(Vec2 inGauge, Callback<> onArrived);
};
