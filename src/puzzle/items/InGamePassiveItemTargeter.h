#pragma once
#include "base/Common.h"

namespace InGamePassiveItemTargeter {
/// A cell with a colour on which the item may land, drawn at random from those that the level permits; -1
/// when there is none.
int GetTarget(int inItemId, const std::vector<int>& inExcluded);
} // namespace InGamePassiveItemTargeter
