#include "base/Text.h"
#include <charconv>

namespace {
constexpr std::string_view BLANKS = " \t\n\v\f\r";
constexpr std::string_view BASE64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

char LowerCharacter(char inCharacter)
{
    return inCharacter >= 'A' && inCharacter <= 'Z' ? char(inCharacter + 32) : inCharacter;
}

char UpperCharacter(char inCharacter)
{
    return inCharacter >= 'a' && inCharacter <= 'z' ? char(inCharacter - 32) : inCharacter;
}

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

std::string Text::ToLower(std::string_view inText)
{
    std::string result(inText);
    std::transform(result.begin(), result.end(), result.begin(), LowerCharacter);
    return result;
}

std::string Text::ToUpper(std::string_view inText)
{
    std::string result(inText);
    std::transform(result.begin(), result.end(), result.begin(), UpperCharacter);
    return result;
}

bool Text::EqualsIgnoringCase(std::string_view inA, std::string_view inB)
{
    return std::equal(inA.begin(), inA.end(), inB.begin(), inB.end(),
                      [](char a, char b) { return LowerCharacter(a) == LowerCharacter(b); });
}

std::strong_ordering Text::CompareNames(std::string_view inA, std::string_view inB)
{
    const auto order = ToLower(inA) <=> ToLower(inB);
    // Capitals have the lower codes.
    return order != 0 ? order : inB <=> inA;
}

std::string_view Text::Trim(std::string_view inText)
{
    const size_t first = inText.find_first_not_of(BLANKS);
    if (first == std::string_view::npos)
        return {};
    return inText.substr(first, inText.find_last_not_of(BLANKS) - first + 1);
}

std::vector<std::string> Text::Split(std::string_view inText, char inSeparator)
{
    std::vector<std::string> result;
    for (size_t end; (end = inText.find(inSeparator)) != std::string_view::npos;
         inText.remove_prefix(end + 1))
        result.emplace_back(inText.substr(0, end));
    result.emplace_back(inText);
    return result;
}

std::string Text::Join(std::span<const std::string> inTexts, std::string_view inSeparator)
{
    std::string result;
    for (const std::string& text : inTexts) {
        if (&text != inTexts.data())
            result += inSeparator;
        result += text;
    }
    return result;
}

std::string Text::Replace(std::string_view inText, std::string_view inOld, std::string_view inNew)
{
    if (inOld.empty())
        return std::string(inText);
    std::string result;
    for (size_t found; (found = inText.find(inOld)) != std::string_view::npos;
         inText.remove_prefix(found + inOld.size())) {
        result += inText.substr(0, found);
        result += inNew;
    }
    result += inText;
    return result;
}

std::string Text::ToBase64(std::string_view inBytes)
{
    std::string result;
    result.reserve((inBytes.size() + 2) / 3 * 4);
    for (size_t i = 0; i < inBytes.size(); i += 3) {
        uint32_t bits = 0;
        for (size_t j = i; j < i + 3; ++j)
            bits = bits << 8 | (j < inBytes.size() ? uint8_t(inBytes[j]) : 0);
        for (int shift = 18; shift >= 0; shift -= 6)
            result += BASE64[bits >> shift & 63];
    }
    // Two characters carry one byte, three carry two.
    const size_t padding = (3 - inBytes.size() % 3) % 3;
    return result.replace(result.size() - padding, padding, padding, '=');
}

std::optional<std::string> Text::FromBase64(std::string_view inText)
{
    static const auto VALUES = [] {
        std::array<int8_t, 256> values;
        values.fill(-1);
        for (size_t i = 0; i < BASE64.size(); ++i)
            values[uint8_t(BASE64[i])] = int8_t(i);
        return values;
    }();
    std::string result;
    result.reserve(inText.size() / 4 * 3);
    uint32_t bits = 0;
    int count = 0, padding = 0;
    for (const char character : inText) {
        if (BLANKS.find(character) != std::string_view::npos)
            continue;
        const int value = VALUES[uint8_t(character)];
        if (character == '=' ? ++padding > 2 : value < 0 || padding > 0)
            return std::nullopt;
        bits = bits << 6 | uint32_t(std::max(value, 0));
        if (++count % 4 == 0)
            result.append({char(bits >> 16), char(bits >> 8), char(bits)});
    }
    if (count % 4 != 0)
        return std::nullopt;
    result.resize(result.size() - padding);
    return result;
}

std::u16string Text::ToUtf16(std::string_view inText)
{
    std::u16string result;
    result.reserve(inText.size());
    for (size_t i = 0; i < inText.size();) {
        const auto first = uint8_t(inText[i++]);
        if (first < 0x80) {
            result += char16_t(first);
            continue;
        }
        const int following = first >= 0xC2 && first < 0xE0   ? 1
                              : first >= 0xE0 && first < 0xF0 ? 2
                              : first >= 0xF0 && first < 0xF5 ? 3
                                                              : 0;
        static constexpr char32_t LEAST[] = {0, 0x80, 0x800, 0x10000};
        char32_t character = first & (0x3F >> following);
        int found = 0;
        while (found < following && i < inText.size() && (uint8_t(inText[i]) & 0xC0) == 0x80) {
            character = character << 6 | (uint8_t(inText[i++]) & 0x3F);
            ++found;
        }
        const bool isSurrogate = character >= 0xD800 && character < 0xE000;
        if (following == 0 || found < following || character < LEAST[following] || isSurrogate ||
            character > 0x10FFFF)
            result += u'\uFFFD';
        else if (character < 0x10000)
            result += char16_t(character);
        else {
            result += char16_t(0xD7C0 + (character >> 10));
            result += char16_t(0xDC00 + (character & 0x3FF));
        }
    }
    return result;
}

std::string Text::FromUtf16(std::u16string_view inText)
{
    std::string result;
    result.reserve(inText.size());
    for (size_t i = 0; i < inText.size(); ++i) {
        char32_t character = inText[i];
        if (character < 0x80) {
            result += char(character);
            continue;
        }
        if (character >= 0xD800 && character < 0xE000) {
            const bool isPair =
                character < 0xDC00 && i + 1 < inText.size() && (inText[i + 1] & 0xFC00) == 0xDC00;
            character = isPair ? ((character - 0xD7C0) << 10) + (inText[++i] & 0x3FF) : 0xFFFD;
        }
        if (character < 0x800)
            result += char(0xC0 | character >> 6);
        else {
            if (character < 0x10000)
                result += char(0xE0 | character >> 12);
            else {
                result += char(0xF0 | character >> 18);
                result += char(0x80 | (character >> 12 & 0x3F));
            }
            result += char(0x80 | (character >> 6 & 0x3F));
        }
        result += char(0x80 | (character & 0x3F));
    }
    return result;
}
