#pragma once
#include "base/Random.h"

/// Draws from lists. Single numbers come from `Random` itself.
namespace RandomUtil {
/// Takes out any element of a list that holds at least one.
template <class T> T RemoveOneItemByRandom(std::vector<T>& ioList)
{
    const auto place = ioList.begin() + Random::Int(0, int(ioList.size()));
    T item = std::move(*place);
    ioList.erase(place);
    return item;
}

/// Every integer from inMin up to, but without, inMax, in random order.
std::vector<int> GetIntList(int inMin, int inMax);
} // namespace RandomUtil
