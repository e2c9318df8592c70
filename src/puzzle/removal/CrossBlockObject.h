#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/rules/CrossBlockTargetFinder.h"

class Block;

/// A butterfly: carries the picture of its cross block along a curve to the cell that it strikes.
class CrossBlockObject : public MRVBehaviour {
public:
    /// Seconds on the curve.
    static constexpr float BEZIER_TIME = 0.9f;

    /// Lasts until both are back in their pools.
    void Fly(Block& inBlock, CrossBlockTargetInfo inTarget);
    /// Ends the flight, wherever it is, and both go back.
    void Clear();

private:
    void Move();
    void FlyOn(float inPart);
    void MoveComplete();
    void OnFlownOff();
    void FollowTriggerBlock();

    Ref<Block> _block;
    int _targetIndex = -1;
    /// The bear that stands above the target, if one does.
    Ref<Block> _targetTriggerBlock;
    std::array<Vec2, 6> _bezierPoints;
};
