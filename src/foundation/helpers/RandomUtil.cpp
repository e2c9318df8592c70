#include "foundation/helpers/RandomUtil.h"
#include <numeric>

// Lists the numbers in order and empties that list by random draws, so none comes twice; a range
// without numbers gives an empty result.
std::vector<int> RandomUtil::GetIntList(int inMin, int inMax)
{
    std::vector<int> left(size_t(std::max(inMax - inMin, 0)));
    std::iota(left.begin(), left.end(), inMin);
    std::vector<int> result;
    while (!left.empty())
        result.push_back(RemoveOneItemByRandom(left));
    return result;
}
