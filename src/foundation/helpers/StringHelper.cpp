/*
 * Turns lists of numbers into delimited text and back, and strips quotes. Reading is all or
 * nothing: one bad part discards the numbers before it.
 */
#include "foundation/helpers/StringHelper.h"
#include "base/Text.h"

std::string StringHelper::ListToString(std::span<const int> inNumbers, std::string_view inDelimiter)
{
    std::string result;
    for (const int& number : inNumbers) {
        // Compares addresses, not values, so in "5,5" the second 5 still gets its delimiter.
        if (&number != inNumbers.data())
            result += inDelimiter;
        result += std::to_string(number);
    }
    return result;
}

std::optional<std::vector<int>> StringHelper::StringToList(std::string_view inText, char inDelimiter)
{
    std::vector<std::string> parts = Text::Split(inText, inDelimiter);
    // "1,2," leaves an empty part at the end; only that one is dropped.
    if (parts.back().empty())
        parts.pop_back();
    std::vector<int> numbers;
    for (const std::string& part : parts) {
        const auto number = Text::ToInt(part);
        if (!number)
            return std::nullopt;
        numbers.push_back(*number);
    }
    return numbers;
}

// The result points into the caller's text, which has to outlive it. A lone quote becomes empty,
// as the second test sees what the first has left.
std::string_view StringHelper::TrimQuotation(std::string_view inText)
{
    if (inText.starts_with('"'))
        inText.remove_prefix(1);
    if (inText.ends_with('"'))
        inText.remove_suffix(1);
    return inText;
}
