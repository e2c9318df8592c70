#include "base/Text.h"
#include <charconv>

namespace {
bool IsDigit(char inCharacter)
{
    return inCharacter >= '0' && inCharacter <= '9';
}

template <class Number> std::string FromFloating(Number inValue, int inDigits)
{
    if (std::isnan(inValue))
        return "NaN";
    if (std::isinf(inValue))
        return inValue > 0 ? "Infinity" : "-Infinity";
    if (inValue == 0)
        return "0"; // never "-0"
    char buffer[40];
    const auto end =
        std::to_chars(buffer, std::end(buffer), inValue, std::chars_format::general, inDigits).ptr;
    std::string result(buffer, end);
    std::replace(result.begin(), result.end(), 'e', 'E');
    return result;
}

template <class Number> std::optional<Number> ToNumber(std::string_view inText)
{
    inText = Text::Trim(inText);
    if (inText.starts_with('+') && !inText.starts_with("+-"))
        inText.remove_prefix(1);
    if constexpr (std::is_floating_point_v<Number>) {
        // "inf" and "nan" are words here, not numbers.
        const size_t first = inText.starts_with('-') ? 1 : 0;
        if (first == inText.size() || !(IsDigit(inText[first]) || inText[first] == '.'))
            return std::nullopt;
    }
    Number result = 0;
    const char* end = inText.data() + inText.size();
    const auto [rest, error] = std::from_chars(inText.data(), end, result);
    if (error != std::errc() || rest != end)
        return std::nullopt;
    return result;
}

/// "1234567.5" with two decimals: "1,234,567.50".
std::string WithSeparators(const Text::Argument& inArgument, int inDecimals)
{
    std::string digits = std::visit(
        [&](auto value) -> std::string {
            if constexpr (std::is_same_v<decltype(value), int64_t>)
                return std::to_string(value) + (inDecimals > 0 ? "." + std::string(inDecimals, '0') : "");
            else if constexpr (std::is_floating_point_v<decltype(value)>) {
                char buffer[512];
                return {buffer, std::to_chars(buffer, std::end(buffer), double(value),
                                              std::chars_format::fixed, inDecimals)
                                    .ptr};
            } else
                return {};
        },
        inArgument.value);
    const int first = digits.starts_with('-') ? 1 : 0;
    for (int place = int(std::min(digits.find('.'), digits.size())) - 3; place > first; place -= 3)
        digits.insert(place, ",");
    return digits.find_first_of("123456789") == std::string::npos && first ? digits.substr(1) : digits;
}

/// A whole number with at least so many digits.
std::string WithZeros(const Text::Argument& inArgument, size_t inDigits)
{
    std::string digits = WithSeparators(inArgument, 0);
    std::erase(digits, ',');
    const size_t first = digits.starts_with('-') ? 1 : 0;
    if (digits.size() - first < inDigits)
        digits.insert(first, inDigits - (digits.size() - first), '0');
    return digits;
}

std::string Plain(const Text::Argument& inArgument)
{
    return std::visit(
        [](auto value) -> std::string {
            if constexpr (std::is_same_v<decltype(value), bool>)
                return value ? "True" : "False";
            else if constexpr (std::is_same_v<decltype(value), int64_t>)
                return std::to_string(value);
            else if constexpr (std::is_floating_point_v<decltype(value)>)
                return Text::FromNumber(value);
            else
                return std::string(value);
        },
        inArgument.value);
}

std::string Formatted(const Text::Argument& inArgument, std::string_view inForm)
{
    const bool isNumber = !std::holds_alternative<std::string_view>(inArgument.value) &&
                          !std::holds_alternative<bool>(inArgument.value);
    if (inForm.empty() || !isNumber)
        return Plain(inArgument);
    if (inForm[0] == 'N' || inForm[0] == 'n')
        return WithSeparators(inArgument, std::clamp(Text::ToInt(inForm.substr(1)).value_or(2), 0, 15));
    return WithZeros(inArgument, inForm.size());
}
} // namespace

std::string Text::Format(std::string_view inFormat, std::initializer_list<Argument> inArguments)
{
    std::string result;
    // What a short format gives, a time or a count, mostly fits into the string itself.
    if (inFormat.size() > 24)
        result.reserve(inFormat.size() + 16);
    for (size_t i = 0; i < inFormat.size(); ++i) {
        const char character = inFormat[i];
        if ((character != '{' && character != '}') || i + 1 == inFormat.size()) {
            result += character;
            continue;
        }
        if (inFormat[i + 1] == character) {
            result += character;
            ++i;
            continue;
        }
        // {index[,width][:form]}
        const size_t end = inFormat.find('}', i);
        if (character == '}' || end == std::string_view::npos) {
            result += character;
            continue;
        }
        const std::string_view inside = inFormat.substr(i + 1, end - i - 1);
        const size_t colon = std::min(inside.find(':'), inside.size());
        const size_t comma = std::min(inside.find(','), colon);
        const auto index = ToInt(inside.substr(0, comma));
        if (!index || *index < 0 || size_t(*index) >= inArguments.size()) {
            result += character;
            continue;
        }
        std::string text =
            Formatted(inArguments.begin()[*index], inside.substr(std::min(colon + 1, inside.size())));
        if (comma < colon) {
            const int width =
                std::clamp(ToInt(inside.substr(comma + 1, colon - comma - 1)).value_or(0), -1000, 1000);
            if (text.size() < size_t(std::abs(width)))
                text.insert(width > 0 ? 0 : text.size(), std::abs(width) - text.size(), ' ');
        }
        result += text;
        i = end;
    }
    return result;
}

std::string Text::FromNumber(float inValue)
{
    return FromFloating(inValue, 7);
}
std::string Text::FromNumber(double inValue)
{
    return FromFloating(inValue, 15);
}
std::string Text::FromNumberExactly(float inValue)
{
    const std::string text = FromNumber(inValue);
    return ToFloat(text) == inValue ? text : FromFloating(inValue, std::numeric_limits<float>::max_digits10);
}
std::string Text::FromNumberExactly(double inValue)
{
    const std::string text = FromNumber(inValue);
    return ToDouble(text) == inValue ? text
                                     : FromFloating(inValue, std::numeric_limits<double>::max_digits10);
}

std::optional<int> Text::ToInt(std::string_view inText)
{
    return ToNumber<int>(inText);
}
std::optional<int64_t> Text::ToLong(std::string_view inText)
{
    return ToNumber<int64_t>(inText);
}
std::optional<float> Text::ToFloat(std::string_view inText)
{
    return ToNumber<float>(inText);
}
std::optional<double> Text::ToDouble(std::string_view inText)
{
    return ToNumber<double>(inText);
}
