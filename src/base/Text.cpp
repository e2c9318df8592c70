/*
 * Helpers for text held as UTF-8 bytes: case, comparison, trimming, splitting, joining, replacing,
 * Base64 and conversion to and from UTF-16. They share no changing state and return new strings,
 * except Trim, whose view points into its input. The UTF conversions never fail but put U+FFFD in
 * place of what is malformed, whereas FromBase64 returns none.
 */
#include "base/Text.h"

namespace {
constexpr std::string_view BLANKS = " \t\n\v\f\r";
constexpr std::string_view BASE64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

char LowerCharacter(char inCharacter)
{
    // Only ASCII letters change, whatever the locale; the bytes of longer UTF-8 characters stay as
    // they are.
    return inCharacter >= 'A' && inCharacter <= 'Z' ? char(inCharacter + 32) : inCharacter;
}

char UpperCharacter(char inCharacter)
{
    return inCharacter >= 'a' && inCharacter <= 'z' ? char(inCharacter - 32) : inCharacter;
}
} // namespace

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
    // Case decides only between names that are otherwise equal, so the result is equal for
    // identical names alone: "a" comes before "A", and both before "b".
    const auto order = ToLower(inA) <=> ToLower(inB);
    // Small letters come first, though capitals have the lower codes.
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
    // Empty parts are kept: "a,,b" gives three texts, and an empty input gives one empty text.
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
        // Compares addresses, not contents, so that a later text equal to the first still gets its
        // separator.
        if (&text != inTexts.data())
            result += inSeparator;
        result += text;
    }
    return result;
}

std::string Text::Replace(std::string_view inText, std::string_view inOld, std::string_view inNew)
{
    // An empty text would be found at the start again and again without end.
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
        // Missing bytes count as zero, so that a last group also yields four characters. "A"
        // becomes "QQAA" first, and the padding then makes it "QQ==".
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
        // At most two '=' are allowed, and nothing but blanks or another '=' after the first.
        if (character == '=' ? ++padding > 2 : value < 0 || padding > 0)
            return std::nullopt;
        // A '=' adds six zero bits. Older groups are shifted out at the top, and only the lower 24
        // bits are read.
        bits = bits << 6 | uint32_t(std::max(value, 0));
        if (++count % 4 == 0)
            result.append({char(bits >> 16), char(bits >> 8), char(bits)});
    }
    if (count % 4 != 0)
        return std::nullopt;
    // Each '=' stood for one byte too many: "QQ==" decodes to three bytes, of which one stays.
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
        // How many bytes must follow. Bytes that can't start a character get 0 and are replaced
        // below.
        const int following = first >= 0xC2 && first < 0xE0   ? 1
                              : first >= 0xE0 && first < 0xF0 ? 2
                              : first >= 0xF0 && first < 0xF5 ? 3
                                                              : 0;
        static constexpr char32_t LEAST[] = {0, 0x80, 0x800, 0x10000};
        // Keeps the payload of the first byte: for C3 A9 that is 3, and the next byte makes it E9.
        char32_t character = first & (0x3F >> following);
        int found = 0;
        // Stops before a byte that doesn't continue the character, so that it is read afresh as
        // the start of the next.
        while (found < following && i < inText.size() && (uint8_t(inText[i]) & 0xC0) == 0x80) {
            character = character << 6 | (uint8_t(inText[i++]) & 0x3F);
            ++found;
        }
        const bool isSurrogate = character >= 0xD800 && character < 0xE000;
        // LEAST rejects characters written with more bytes than they need, such as E0 80 80 for
        // zero.
        if (following == 0 || found < following || character < LEAST[following] || isSurrogate ||
            character > 0x10FFFF)
            result += u'\uFFFD';
        else if (character < 0x10000)
            result += char16_t(character);
        else {
            // 0xD7C0 is 0xD800 less 0x10000 >> 10, which saves a subtraction: U+1F600 gives D83D
            // and DE00.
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
            // Taking the second half moves i past it, so it isn't read again as a lone one.
            character = isPair ? ((character - 0xD7C0) << 10) + (inText[++i] & 0x3FF) : 0xFFFD;
        }
        // Writes the leading bytes; the last six bits are added below for every length. U+20AC
        // becomes E2 82 AC.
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
