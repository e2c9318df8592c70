#pragma once
#include "puzzle/cells/EBlockType.h"

/// Which goal of a level a kind of block serves.
namespace EBlockTypeUtil {
/// When it leaves the board: the three bears are one.
constexpr int GoalOf(int inType)
{
    return IsTriggerBlock(inType) ? int(TRIGGER_BRUMBLE) : inType;
}

/// When it is hit, also where it takes several hits, or something comes out of it.
constexpr int GoalOfHit(int inType)
{
    return IsWoodTile(inType)          ? int(WOOD_LV_1)
           : IsBushBlock(inType)       ? int(BUSH_BUNNY)
           : inType == POPCORN_MACHINE ? int(POPCORN)
                                       : GoalOf(inType);
}
} // namespace EBlockTypeUtil
