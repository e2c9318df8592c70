#pragma once
#include "base/Common.h"

/// Lists of numbers as texts. Formatting is `Text::Format`.
namespace StringHelper {
/// "1,2,3"
std::string ListToString(std::span<const int> inNumbers, std::string_view inDelimiter);
/// None when something between the delimiters is no integer; one delimiter at the end is fine.
std::optional<std::vector<int>> StringToList(std::string_view inText, char inDelimiter);
/// Without one double quote at the start and one at the end.
std::string_view TrimQuotation(std::string_view inText);
} // namespace StringHelper
