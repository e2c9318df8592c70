#pragma once
#include "foundation/MRVBehaviour.h"
#include "puzzle/rules/CrossBlockTargetFinder.h"

/// A butterfly: carries the picture of its cross block along a curve to the cell that it strikes.
class CrossBlockObject : public MRVBehaviour {
public:
    /// Seconds on the curve.
    static constexpr float BEZIER_TIME = 0.9f;

    void Fly(Block& inBlock, const CrossBlockTargetInfo& inTarget);

protected:
    void OnUpdate() override;

private:
    void Move();
    void MoveComplete();
    void OnFlownOff();
    /// The bear above the target slides on, and the target with it.
    void FollowTriggerBlock();

    Ref<Block> _block;
    CrossBlockTargetInfo _target;
    bool _isFlying = false;
    float _bezierTime = 0;
    std::array<Vec2, 6> _bezierPoints;
};
