/*
 * Turns a Json value into text and text back into a Json value. Both written forms, one compact
 * and one in indented lines, walk the value recursively and quote its texts through WriteQuoted.
 * Reading is a recursive descent: one pointer moves through the text, and ReadValue chooses by the
 * next character and calls itself for children. Each value is charged to the memory budget before
 * it is built. A fault throws from Fail, which Json::Parse turns into a log line and a default
 * value.
 */
#include "base/JsonBudget.h"
#include "base/Log.h"
#include "base/Text.h"

namespace {
void WriteQuoted(std::string_view inText, std::string& outText)
{
    outText += '"';
    for (const char character : inText) {
        static constexpr std::string_view ESCAPED = "\"\\\b\t\n\f\r", NAMES = "\"\\btnfr";
        // A character's place in ESCAPED is that of its name in NAMES, so both must keep the same
        // order: a newline has place 4 in each, which gives the letter n.
        const size_t escape = uint8_t(character) < ' ' || character == '"' || character == '\\'
                                  ? ESCAPED.find(character)
                                  : std::string_view::npos;
        if (escape == std::string_view::npos)
            outText += character;
        else
            (outText += '\\') += NAMES[escape];
    }
    outText += '"';
}

void WriteCompact(const Json& inValue, std::string& outText)
{
    // Empty before the first child only: the exchange hands out the old separator while it stores
    // the comma.
    std::string_view separator;
    if (inValue.IsObject()) {
        outText += '{';
        for (const auto& [key, value] : inValue.Members()) {
            outText += std::exchange(separator, ", ");
            WriteQuoted(key, outText);
            outText += ':';
            WriteCompact(value, outText);
        }
        outText += '}';
    } else if (inValue.IsArray()) {
        outText += "[ ";
        for (const Json& item : inValue.Items()) {
            outText += std::exchange(separator, ", ");
            WriteCompact(item, outText);
        }
        outText += " ]";
    } else
        WriteQuoted(inValue.Text(), outText);
}

/// A value in lines of its own; inLead is the key before it, with its colon. The last line stays open.
void WriteLines(const Json& inValue, size_t inLevel, const std::string& inLead, std::string& outText)
{
    const std::string indentation(inLevel * 4, ' ');
    if (!inValue.IsObject() && !inValue.IsArray()) {
        outText += indentation + inLead;
        WriteQuoted(inValue.Text(), outText);
        return;
    }
    if (!inLead.empty())
        outText += indentation + inLead + '\n';
    outText += indentation + (inValue.IsObject() ? "{\n" : "[\n");
    // Counts down so that the last child gets no comma: of two, 1 is left after the first and 0
    // after the second.
    size_t left = inValue.Count();
    const auto writeChild = [&](const Json& inChild, const std::string& inChildLead) {
        WriteLines(inChild, inLevel + 1, inChildLead, outText);
        outText += --left > 0 ? ",\n" : "\n";
    };
    for (const Json& item : inValue.Items())
        writeChild(item, "");
    for (const auto& [key, value] : inValue.Members()) {
        std::string lead;
        WriteQuoted(key, lead);
        writeChild(value, lead + ':');
    }
    outText += indentation + (inValue.IsObject() ? '}' : ']');
}

/// Reads a JSON text; bare words and numbers become texts. Throws with what is wrong at the place it has
/// reached.
class TextReader {
public:
    TextReader(std::string_view inText, int64_t inMostMemory)
        : _begin(inText.data()), _at(_begin), _end(_begin + inText.size()), _budget(inMostMemory)
    {
        if (inText.starts_with("\xEF\xBB\xBF")) // byte order mark
            _at += 3;
    }

    Json Read()
    {
        Json result;
        ReadValue(result, 0);
        SkipBlanks();
        if (_at != _end)
            Fail("more text after the end");
        return result;
    }

private:
    void ReadValue(Json& outValue, int inDepth)
    {
        SkipBlanks();
        // Asked before anything is built, so that depth also bounds the recursion. With 1000
        // bytes, ["a","b","c"] pays 600, 150 and 150, and fails at "c", where only 100 are left.
        if (const char* fault = _budget.Fault(inDepth, _at != _end && (*_at == '{' || *_at == '[')))
            Fail(fault);
        if (Take('{')) {
            outValue = Json::Object();
            ReadList('}', [&] {
                Expect('"');
                const std::string_view key = ReadQuoted();
                // The key may lie in _unescaped, which the next quoted text overwrites, so it has
                // to be used before the value is read.
                Json& member = outValue.At(key);
                SkipBlanks();
                Expect(':');
                ReadValue(member, inDepth + 1);
            });
        } else if (Take('[')) {
            outValue = Json::Array();
            ReadList(']', [&] {
                Json item;
                ReadValue(item, inDepth + 1);
                outValue.Add(std::move(item));
            });
        } else
            outValue = Json(Take('"') ? ReadQuoted() : ReadBare());
    }

    template <class ReadOne> void ReadList(char inClosing, ReadOne inReadOne)
    {
        SkipBlanks();
        if (Take(inClosing))
            return;
        // After a comma another entry must follow: "[1,]" fails in ReadBare.
        do {
            SkipBlanks();
            inReadOne();
            SkipBlanks();
        } while (Take(','));
        Expect(inClosing);
    }

    /// Good until the next call.
    std::string_view ReadQuoted()
    {
        // The opening quote is already taken. Stretches between escapes are copied whole; _at - 1
        // leaves out the backslash or closing quote just passed.
        const char* start = _at;
        _unescaped.clear();
        for (;;) {
            while (_at != _end && *_at != '"' && *_at != '\\')
                ++_at;
            if (_at == _end)
                Fail("a text without end");
            if (*_at++ == '"')
                break;
            _unescaped.append(start, _at - 1);
            ReadEscape();
            start = _at;
        }
        // Every escape adds at least one byte, so empty means that there was none, and the text
        // can be returned in place without a copy.
        if (_unescaped.empty())
            return {start, size_t(_at - 1 - start)};
        return _unescaped.append(start, _at - 1);
    }

    void ReadEscape()
    {
        if (_at == _end)
            Fail("a text without end");
        const char name = *_at++;
        if (name == 'u') {
            std::u16string units(1, ReadUnit());
            // The other half of a character beyond U+FFFF.
            if ((units[0] & 0xFC00) == 0xD800 && _end - _at >= 6 && _at[0] == '\\' && _at[1] == 'u') {
                // The second unit isn't checked here, as FromUtf16 replaces halves that don't
                // match. D83D and DE00 together give U+1F600.
                _at += 2;
                units += ReadUnit();
            }
            _unescaped += Text::FromUtf16(units);
            return;
        }
        static constexpr std::string_view NAMES = "btnfr", CHARACTERS = "\b\t\n\f\r";
        // A character without a special meaning stands for itself, which covers the quote, the
        // backslash and the slash.
        const size_t place = NAMES.find(name);
        _unescaped += place == std::string_view::npos ? name : CHARACTERS[place];
    }

    char16_t ReadUnit()
    {
        int unit = 0;
        for (int i = 0; i < 4; ++i) {
            static constexpr std::string_view DIGITS = "0123456789abcdef0123456789ABCDEF";
            // Both halves of DIGITS are 16 long, so the remainder is the digit's value: 'B' is at
            // place 27, which gives 11.
            const size_t digit = _at == _end ? std::string_view::npos : DIGITS.find(*_at);
            if (digit == std::string_view::npos)
                Fail("four hexadecimal digits expected");
            unit = unit * 16 + int(digit % 16);
            ++_at;
        }
        return char16_t(unit);
    }

    std::string_view ReadBare()
    {
        const char* start = _at;
        // The cast matters: std::isalnum is undefined for negative values, which bytes above 127
        // may have as char.
        while (_at != _end &&
               (std::isalnum(uint8_t(*_at)) || *_at == '-' || *_at == '+' || *_at == '.' || *_at == '_'))
            ++_at;
        if (_at == start)
            Fail("a value expected");
        return {start, size_t(_at - start)};
    }

    void SkipBlanks()
    {
        while (_at != _end && (*_at == ' ' || (*_at >= '\t' && *_at <= '\r')))
            ++_at;
    }
    bool Take(char inCharacter)
    {
        const bool isThere = _at != _end && *_at == inCharacter;
        _at += isThere;
        return isThere;
    }
    void Expect(char inCharacter)
    {
        if (!Take(inCharacter))
            Fail(std::string("'") + inCharacter + "' expected");
    }
    [[noreturn]] void Fail(const std::string& inWhat) const
    {
        const std::string_view before(_begin, _at - _begin);
        const auto line = std::count(before.begin(), before.end(), '\n') + 1;
        // Counted in bytes from 1. On the first line rfind gives npos, and adding 1 wraps it to 0,
        // the start of the text.
        const size_t column = before.size() - (before.rfind('\n') + 1) + 1;
        throw std::runtime_error(Text::Format("line {0}, column {1}: {2}", int64_t(line), column, inWhat));
    }

    const char* _begin;
    const char* _at;
    const char* _end;
    JsonBudget _budget;
    std::string _unescaped;
};
} // namespace

std::string Json::ToText() const
{
    std::string result;
    WriteCompact(*this, result);
    return result;
}

std::string Json::ToLines() const
{
    std::string result;
    WriteLines(*this, 0, "", result);
    return result + '\n';
}

Json Json::Parse(std::string_view inText, std::string_view inSource, int64_t inMostMemory)
{
    try {
        return TextReader(inText, inMostMemory).Read();
    } catch (const std::runtime_error& error) {
        Log::Error(std::string(inSource) + ": " + error.what());
        return {};
    }
}
