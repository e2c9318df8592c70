#include "server/client/request/ServerWire.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "server/client/request/ApiSpec.h"
#include "storage/Gzip.h"
#include <random>

namespace {
constexpr size_t KEY_COUNT = 100;
/// Comes before the number of the key.
constexpr std::string_view KEY_PREFIX = "v1_";

/// 40 hexadecimal digits.
std::string Key(const std::string& inScrambler, size_t inIndex)
{
    const std::string source = inScrambler + std::to_string(inIndex);
    return ExtensionMethod::MD5(source) + ExtensionMethod::MD5(source + "b").substr(0, 8);
}

/// The game's own random source is left alone: it has to bring the same game again, whatever the server does.
size_t AnyKey()
{
    static std::minstd_rand random(std::random_device{}());
    return random() % KEY_COUNT;
}

/// Undoes itself.
std::string Xor(const std::string& inKey, std::string inText)
{
    for (size_t i = 0; i < inText.size(); ++i)
        inText[i] ^= inKey[i % inKey.size()];
    return inText;
}

std::string CheckValue(std::string_view inText)
{
    return ExtensionMethod::MD5(inText).substr(0, 8);
}

std::string EscapeValue(std::string_view inText)
{
    constexpr std::string_view DIGITS = "0123456789abcdef", ESCAPED = "@&;:<>=?\"'/\\!#%+$,{}|^[]`";
    std::string result;
    for (const char character : inText)
        if (character == ' ')
            result += '+';
        else if (character < 0x20 || character > 0x7e || ESCAPED.find(character) != std::string_view::npos)
            ((result += '%') += DIGITS[uint8_t(character) >> 4]) += DIGITS[character & 15];
        else
            result += character;
    return result;
}

/// "a=1&b=2"
ServerWire::Parameters Split(std::string_view inText)
{
    ServerWire::Parameters result;
    for (const std::string& pair : Text::Split(inText, '&')) {
        const size_t end = std::min(pair.find('='), pair.size());
        const std::string value =
            Text::Replace(std::string_view(pair).substr(std::min(end + 1, pair.size())), "+", " ");
        result.emplace_back(pair.substr(0, end), ExtensionMethod::Unescape(value));
    }
    return result;
}
} // namespace

const std::string& ServerWire::GameScrambler()
{
    return ApiSpec::Instance().scrambler;
}

std::string ServerWire::WriteRequest(const Parameters& inParameters, const std::string& inScrambler)
{
    std::string text;
    for (const auto& [name, value] : inParameters)
        text += (text.empty() ? "" : "&") + name + "=" + EscapeValue(value);
    const size_t key = AnyKey();
    return "_data=" + ExtensionMethod::Escape(Text::ToBase64(Xor(Key(inScrambler, key), text))) +
           "&_t=" + std::string(KEY_PREFIX) + std::to_string(key) + "&_c=" + CheckValue(text);
}

std::optional<ServerWire::Parameters> ServerWire::ReadRequest(std::string_view inBody,
                                                              const std::string& inScrambler)
{
    const Parameters form = Split(inBody);
    if (form.size() != 3 || form[0].first != "_data" || form[1].first != "_t" || form[2].first != "_c" ||
        !form[1].second.starts_with(KEY_PREFIX))
        return std::nullopt;
    const auto key = Text::ToInt(std::string_view(form[1].second).substr(KEY_PREFIX.size()));
    const auto scrambled = Text::FromBase64(form[0].second);
    if (!scrambled || !key || *key < 0 || size_t(*key) >= KEY_COUNT)
        return std::nullopt;
    const std::string text = Xor(Key(inScrambler, size_t(*key)), *scrambled);
    return CheckValue(text) == form[2].second ? std::optional(Split(text)) : std::nullopt;
}

std::string ServerWire::WriteAnswer(double inTime, const Json& inData)
{
    Json answer;
    answer.Set("_stm", inTime).Set("data", inData);
    return Gzip::Compress(answer.ToText());
}

std::optional<std::string> ServerWire::ReadAnswer(std::string_view inContentType, const std::string& inBody)
{
    return inContentType.find(PACKED) == std::string_view::npos ? inBody : Gzip::Decompress(inBody);
}
