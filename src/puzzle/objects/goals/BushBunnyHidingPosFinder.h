#pragma once
#include "base/Common.h"

/// Where a bunny runs: through one or two bushes, into the thickest that has few blocks around it to hit it
/// with. Among equals chance decides.
namespace BushBunnyHidingPosFinder {

/// The cells in the order of the run; none when there is no way.
std::vector<int> Find(int inIndex, const std::function<bool(int)>& inCanHideAt);
/// How good a bush of the board in play is.
int GetWeightAt(int inIndex);

} // namespace BushBunnyHidingPosFinder
