#pragma once
#include "base/Common.h"

/// What lists are asked all the time.
namespace Lists {
template <class T> bool Has(const std::vector<T>& inList, const std::type_identity_t<T>& inItem)
{
    return std::ranges::find(inList, inItem) != inList.end();
}

/// Appends the item unless it is there.
template <class T> void AddOnce(std::vector<T>& ioList, const std::type_identity_t<T>& inItem)
{
    if (!Has(ioList, inItem))
        ioList.push_back(inItem);
}
} // namespace Lists
