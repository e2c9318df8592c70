#pragma once
#include "puzzle/cells/EBlockType.h"

// What lies on or between cells without being a block, each with the rules that its kinds fall under.

namespace EObstacleType {
enum : int {
    NOT_DEFINED = -1,
    PRETZEL_START = 11,
    PRETZEL_LV_1 = 11,
    PRETZEL_LV_2 = 12,
    PRETZEL_END = 13,
    /// A wall between two cells.
    STICK_START = 101,
    DEFAULT_STICK = 101,
    STICK_END = 101,
};
}
namespace EObstacleTypeUtil {
using namespace EObstacleType;
inline constexpr KindSet IsLightObstacle = {PRETZEL_LV_1, PRETZEL_LV_2};
inline constexpr KindSet IsHavingLayer = {PRETZEL_LV_1};
inline constexpr KindSet IsStickType = {DEFAULT_STICK};
inline constexpr KindSet IsOneWayStickType = KindSet::AllBut({DEFAULT_STICK});
inline constexpr KindSet IsStickRequiredColumn = KindSet::AllBut({DEFAULT_STICK});
} // namespace EObstacleTypeUtil

namespace ETriggerType {
enum : int {
    EMPTY = -1,
    /// Where the bears want to go.
    PINK_BLOCK_DEST = 0,
    WARP_IN = 11,
    WARP_OUT = 12,
};
}
namespace ETriggerTypeUtil {
constexpr bool IsTriggerableType(int inTriggerType, int inBlockType)
{
    return inTriggerType == ETriggerType::PINK_BLOCK_DEST && EBlockTypeUtil::IsTriggerBlock(inBlockType);
}
inline constexpr KindSet IsWarpTrigger = {ETriggerType::WARP_IN, ETriggerType::WARP_OUT};
} // namespace ETriggerTypeUtil

/// Pads that swim on a waterway; a sunk one is its kind and SINK_DELTA.
namespace EFloatingObjectType {
enum : int {
    START = 0,
    NOT_DEFINED = 0,
    WATER_LEAF = 1,
    SINK_DELTA = 100,
    WATER_LEFT_SINKED = 101,
    END = 101,
};
}
namespace EFloatingObjectTypeUtil {
using namespace EFloatingObjectType;
/// How far a pad of this kind lifts the block on it.
constexpr int GetDeltaYPos(int /*inType*/)
{
    return 0;
}
inline constexpr KindSet IsEmptyType = {NOT_DEFINED, WATER_LEFT_SINKED};
inline constexpr KindSet HasAnimator = {WATER_LEAF};
inline constexpr KindSet HasFX = {WATER_LEAF};
} // namespace EFloatingObjectTypeUtil

/// What hides under the ice.
namespace EHiddenObjectType {
enum : int { NOT_DEFINED = -1, VESKO = 1 };
}
namespace EHiddenObjectTypeUtil {
inline constexpr KindSet IsMissionType = {EHiddenObjectType::VESKO};
}
