#pragma once
#include "base/Fields.h"

/// Lists and tables as texts for the log.
namespace ArrayUtil {
/// "1, 2, 3"
template <class T> std::string ListToString(const std::vector<T>& inList)
{
    std::vector<std::string> texts;
    for (const T& item : inList)
        texts.push_back(TextForm<T>::Write(item));
    return Text::Join(texts, ", ");
}

/// "1,2,3", row by row; the table is a list of its rows, one after the other.
template <class T> std::string ArrayToString(const std::vector<T>& inTable, int inRowCount, int inColumnCount)
{
    std::string result;
    for (int i = 0; i < inRowCount * inColumnCount; ++i)
        result += (result.empty() ? "" : ",") + TextForm<T>::Write(inTable.at(size_t(i)));
    return result;
}
} // namespace ArrayUtil
