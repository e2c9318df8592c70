#pragma once
#include "engine/Routine.h"

class Block;

/// Two motions that every block has without a clip: it leans against a swap that is refused, and bounces.
class BlockCommonAnimator {
public:
    explicit BlockCommonAnimator(Block& inBlock) : _block(inBlock) {}

    /// Towards an `EDirection`.
    void DisplayNotSwappableAnimation(int inDirection);
    void DisplayCutionAnimation(int inDirection);
    void Clear();

private:
    Routine Co_NotSwappable(int inDirection);
    Routine Co_Cution(int inDirection);

    Block& _block;
    RoutineHandle _shake, _cushion;
};
