#pragma once
#include "base/Fields.h"

/// Where a character looks on the screen: the tens say down or up, the units left or right.
enum class ECharacterDirection {
    NONE = 0,
    LEFT = 1,
    RIGHT = 2,
    BOTTOM = 10,
    BOTTOM_LEFT = 11,
    BOTTOM_RIGHT = 12,
    TOP = 20,
    TOP_LEFT = 21,
    TOP_RIGHT = 22,
};

template <> struct EnumNames<ECharacterDirection> {
    using enum ECharacterDirection;
    static constexpr std::pair<std::string_view, ECharacterDirection> NAMES[] = {
        {"NONE", NONE},
        {"LEFT", LEFT},
        {"RIGHT", RIGHT},
        {"BOTTOM", BOTTOM},
        {"BOTTOM_LEFT", BOTTOM_LEFT},
        {"BOTTOM_RIGHT", BOTTOM_RIGHT},
        {"TOP", TOP},
        {"TOP_LEFT", TOP_LEFT},
        {"TOP_RIGHT", TOP_RIGHT}};
};

namespace EDirectionUtil {
/// 0 changes nothing, a single digit replaces the last one, a multiple of ten the first, any other number
/// both.
constexpr int GetNewCharacterDirection(int inPrevDirection, int inNewDirection)
{
    if (inNewDirection == 0)
        return inPrevDirection;
    const int last = inPrevDirection % 10;
    if (inNewDirection < 10)
        return inPrevDirection - last + inNewDirection;
    return inNewDirection % 10 == 0 ? inNewDirection + last : inNewDirection;
}
} // namespace EDirectionUtil
