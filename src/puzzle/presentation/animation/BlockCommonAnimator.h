#pragma once
#include "engine/Geometry.h"
#include "engine/Routine.h"

class Animator;
class Block;
class Transform;

/// The two motions that every block has without a clip: the shake of a refused swap, and a landing. They move
/// its picture while its machine stands still, and end when the machine is asked for something.
class BlockCommonAnimator {
public:
    explicit BlockCommonAnimator(Block& inBlock) : _targetBlock(inBlock) {}

    /// Leans against the neighbour in a direction of `EDirection`. Nothing for a block that is busy.
    void DisplayNotSwappableAnimation(int inDirection);
    void DisplayCutionAnimation(int inDirection);
    /// Ends the motion, and puts the picture back.
    void Clear();

    /// Rocks when it comes down a slope, else bounces: through four heights, or angles.
    static Routine Co_Cution(Transform& ioPicture, int inDirection, std::array<float, 4> inHeights);

private:
    bool TakePicture();
    Routine Co_NotSwappable(int inDirection);
    Routine Co_Land(int inDirection);
    bool IsMachineRunning() const;

    Block& _targetBlock;
    Ref<Animator> _animator;
    /// While it moves; with where it stood before.
    Ref<Transform> _picture;
    Vec3 _position, _scale, _angles;
    RoutineHandle _motion;
};
