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

/// A list of its columns.
template <class T> using TwoDArray = std::vector<std::vector<T>>;
template <class T> int Get2DArrayColCount(const TwoDArray<T>& inTable)
{
    return int(inTable.size());
}
template <class T> int Get2DArrayRowCount(const TwoDArray<T>& inTable)
{
    return inTable.empty() ? 0 : int(inTable[0].size());
}
/// "1,null,3", row by row.
template <class T> std::string TwoDArrayToString(const TwoDArray<T>& inTable)
{
    std::string result;
    for (int row = 0; row < Get2DArrayRowCount(inTable); ++row)
        for (const auto& column : inTable) {
            const Json entry = ToJson(column.at(size_t(row)));
            result += (result.empty() ? "" : ",") + (entry.IsNothing() ? "null" : entry.Text());
        }
    return result;
}
} // namespace ArrayUtil
