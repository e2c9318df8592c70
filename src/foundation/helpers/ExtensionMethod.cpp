#include "foundation/helpers/ExtensionMethod.h"
#include "base/Random.h"
#include <openssl/evp.h>

namespace {
constexpr const char *LOWER_DIGITS = "0123456789abcdef", *UPPER_DIGITS = "0123456789ABCDEF";

bool IsAsciiLetterOrDigit(char inCharacter)
{
    return uint8_t(inCharacter) < 0x80 && std::isalnum(inCharacter);
}

int HexDigit(char inCharacter)
{
    const size_t place = std::string_view(LOWER_DIGITS).find(Text::ToLower({&inCharacter, 1}));
    return place == std::string_view::npos ? -1 : int(place);
}
} // namespace

bool ExtensionMethod::IsNullOrEmpty(std::string_view inText)
{
    return inText.empty() || Text::EqualsIgnoringCase(inText, "null") ||
           Text::EqualsIgnoringCase(inText, "none");
}

std::string ExtensionMethod::MD5(std::string_view inText)
{
    uint8_t digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    EVP_Digest(inText.data(), inText.size(), digest, &length, EVP_md5(), nullptr);
    std::string result;
    for (const uint8_t byte : std::span(digest, length))
        (result += LOWER_DIGITS[byte >> 4]) += LOWER_DIGITS[byte & 15];
    return result;
}

std::string ExtensionMethod::Escape(std::string_view inText)
{
    std::string result;
    for (const char character : inText)
        if (IsAsciiLetterOrDigit(character) ||
            std::string_view("-_.~").find(character) != std::string_view::npos)
            result += character;
        else
            ((result += '%') += UPPER_DIGITS[uint8_t(character) >> 4]) += UPPER_DIGITS[character & 15];
    return result;
}

std::string ExtensionMethod::Unescape(std::string_view inText)
{
    std::string result;
    for (size_t i = 0; i < inText.size(); ++i) {
        const bool isCode = inText[i] == '%' && i + 2 < inText.size() && HexDigit(inText[i + 1]) >= 0 &&
                            HexDigit(inText[i + 2]) >= 0;
        result += isCode ? char(HexDigit(inText[i + 1]) << 4 | HexDigit(inText[i + 2])) : inText[i];
        i += isCode ? 2 : 0;
    }
    return result;
}

std::string ExtensionMethod::Short(std::string_view inText, int inLength)
{
    const std::u16string text = Text::ToUtf16(inText);
    if (inLength >= int(text.size()))
        return std::string(inText);
    return Text::FromUtf16(text.substr(0, size_t(std::max(inLength - 2, 0)))) + "...";
}

std::string ExtensionMethod::UTF8(std::string_view inText)
{
    std::string result;
    for (const char16_t unit : Text::ToUtf16(inText)) {
        if (unit >= 32 && unit <= 126) {
            result += char(unit);
            continue;
        }
        result += "\\u";
        for (int shift = 12; shift >= 0; shift -= 4)
            result += LOWER_DIGITS[unit >> shift & 15];
    }
    return result;
}

std::string ExtensionMethod::ConvertClassString(std::string_view inText)
{
    std::string result;
    for (const std::string& word : Text::Split(inText, '_'))
        result += Text::ToUpper(word.substr(0, 1)) + word.substr(std::min<size_t>(1, word.size()));
    return result;
}

std::u16string ExtensionMethod::Obfuscate(std::u16string_view inText, int inShift)
{
    if (IsNullOrEmpty(Text::FromUtf16(inText)))
        return {};
    std::u16string result(inText);
    for (char16_t& unit : result) {
        const int shifted = unit + inShift;
        unit = char16_t(shifted > 65535 ? shifted - 65535 : shifted < 0 ? shifted + 65535 : shifted);
    }
    return result;
}

void ExtensionMethod::ShuffleIntList(std::vector<int>& ioList)
{
    const int half = int(ioList.size()) / 2;
    for (int round = 0; round < 5; ++round)
        for (int i = 0; i < half; ++i)
            std::swap(ioList[i], ioList[half + Random::Int(0, half)]);
}
