#pragma once
#include "base/Common.h"

/// Sorts by rules that may contradict themselves, or draw lots: where `std::sort` would read past the end,
/// this one always finishes. What is not before its neighbour stays behind it.
template <class T, class F> void InsertionSort(std::vector<T>& ioList, F inIsBefore)
{
    for (size_t next = 1; next < ioList.size(); ++next)
        for (size_t i = next; i > 0 && std::invoke(inIsBefore, ioList[i], ioList[i - 1]); --i)
            std::swap(ioList[i], ioList[i - 1]);
}
