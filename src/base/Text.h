#pragma once
#include "base/Common.h"

/// Texts as the game writes and reads them, the same on every machine.
namespace Text {
/// One argument of `Format`.
class Argument {
public:
    Argument(int inValue) : value(int64_t(inValue)) {}
    Argument(int64_t inValue) : value(inValue) {}
    Argument(size_t inValue) : value(int64_t(inValue)) {}
    Argument(float inValue) : value(inValue) {}
    Argument(double inValue) : value(inValue) {}
    Argument(bool inValue) : value(inValue) {}
    Argument(std::string_view inValue) : value(inValue) {}
    Argument(const std::string& inValue) : value(std::string_view(inValue)) {}
    Argument(const char* inValue) : value(std::string_view(inValue)) {}

    std::variant<int64_t, float, double, bool, std::string_view> value;
};

/// Composite formatting: "{0}", "{1:00}", "{2:N0}", "{0,5}", doubled braces. A placeholder without an
/// argument stays as it is.
std::string Format(std::string_view inFormat, std::initializer_list<Argument> inArguments);
template <class... Args> std::string Format(std::string_view inFormat, const Args&... inArguments)
{
    return Format(inFormat, std::initializer_list<Argument>{Argument(inArguments)...});
}

/// A float with up to 7, a double with up to 15 significant digits, always with ".": "0.5", "60".
std::string FromNumber(float inValue);
std::string FromNumber(double inValue);
/// The same, with more digits when it takes them to read the very same number again: for what is saved.
std::string FromNumberExactly(float inValue);
std::string FromNumberExactly(double inValue);

/// The whole text as a number, with blanks around it; none when it is anything else.
std::optional<int> ToInt(std::string_view inText);
std::optional<int64_t> ToLong(std::string_view inText);
std::optional<float> ToFloat(std::string_view inText);
std::optional<double> ToDouble(std::string_view inText);

/// Letters A to Z only: names, keys and paths.
std::string ToLower(std::string_view inText);
std::string ToUpper(std::string_view inText);
bool EqualsIgnoringCase(std::string_view inA, std::string_view inB);
/// The order of names that people read: "amy", "Amy", "Zed", "가나". Only between equal names does case
/// count.
std::strong_ordering CompareNames(std::string_view inA, std::string_view inB);
std::string_view Trim(std::string_view inText);
std::vector<std::string> Split(std::string_view inText, char inSeparator);
std::string Join(std::span<const std::string> inTexts, std::string_view inSeparator);
std::string Replace(std::string_view inText, std::string_view inOld, std::string_view inNew);

/// Bytes as letters, digits, "+" and "/", padded with "=". Reading passes over blanks and gives none for
/// anything else.
std::string ToBase64(std::string_view inBytes);
std::optional<std::string> FromBase64(std::string_view inText);

/// Damaged sequences become U+FFFD.
std::u16string ToUtf16(std::string_view inText);
std::string FromUtf16(std::u16string_view inText);
} // namespace Text
