#include "base/Json.h"
#include "base/Log.h"
#include "base/Text.h"
#include <random>

namespace {
/// No document of the game is a tenth as deep; damaged ones must not exhaust the stack.
constexpr int DEEPEST = 200;
/// Objects with fewer members are searched one by one.
constexpr size_t INDEXED_FROM = 32;

const std::string NO_TEXT;
const Json NOTHING;
const Json::ItemList NO_ITEMS;
const Json::MemberList NO_MEMBERS;

std::string FreshKey()
{
    std::random_device source;
    std::string key;
    for (const int digits : {8, 4, 4, 4, 12}) {
        if (!key.empty())
            key += '-';
        for (int i = 0; i < digits; ++i)
            key += "0123456789abcdef"[source() & 15];
    }
    return key;
}
} // namespace

struct Json::Children {
    ItemList items;
    MemberList members;
    /// Open hash table over the members, from `INDEXED_FROM` members on: 0 is free, else place + 1.
    std::vector<uint32_t> slots;

    static constexpr size_t NONE = size_t(-1);

    size_t Find(std::string_view inKey) const
    {
        if (!slots.empty()) {
            const uint32_t taken = slots[SlotFor(inKey)];
            return taken ? taken - 1 : NONE;
        }
        for (size_t i = 0; i < members.size(); ++i)
            if (members[i].key == inKey)
                return i;
        return NONE;
    }

    Json& Append(std::string_view inKey)
    {
        members.push_back({std::string(inKey), Json()});
        if (members.size() >= INDEXED_FROM) {
            if (slots.size() < members.size() * 2)
                MakeIndex();
            else
                slots[SlotFor(inKey)] = uint32_t(members.size());
        }
        return members.back().value;
    }

    void MakeIndex()
    {
        slots.clear();
        if (members.size() < INDEXED_FROM)
            return;
        size_t size = INDEXED_FROM;
        while (size < members.size() * 4)
            size *= 2;
        slots.resize(size);
        for (size_t i = 0; i < members.size(); ++i)
            slots[SlotFor(members[i].key)] = uint32_t(i + 1);
    }

    /// Where the key stands, or the free slot where it belongs.
    size_t SlotFor(std::string_view inKey) const
    {
        const size_t mask = slots.size() - 1;
        size_t slot = std::hash<std::string_view>()(inKey) & mask;
        while (slots[slot] && members[slots[slot] - 1].key != inKey)
            slot = (slot + 1) & mask;
        return slot;
    }
};

Json::Json() = default;
Json::Json(std::string inText) : _kind(EKind::TEXT), _text(std::move(inText)) {}
Json::Json(std::string_view inText) : _kind(EKind::TEXT), _text(inText) {}
Json::Json(const char* inText) : _kind(EKind::TEXT), _text(inText) {}
Json::Json(bool inValue) : Json(inValue ? "True" : "False") {}
Json::Json(int inValue) : Json(std::to_string(inValue)) {}
Json::Json(int64_t inValue) : Json(std::to_string(inValue)) {}
Json::Json(float inValue) : Json(::Text::FromNumber(inValue)) {}
Json::Json(double inValue) : Json(::Text::FromNumber(inValue)) {}

Json Json::Object()
{
    Json result;
    result._kind = EKind::OBJECT;
    result._children = std::make_unique<Children>();
    return result;
}

Json Json::Array()
{
    Json result = Object();
    result._kind = EKind::ARRAY;
    return result;
}

Json::Json(const Json& inOther)
    : _kind(inOther._kind), _text(inOther._text),
      _children(inOther._children ? std::make_unique<Children>(*inOther._children) : nullptr)
{
}

Json::Json(Json&& inOther) noexcept
    : _kind(std::exchange(inOther._kind, EKind::NOTHING)), _text(std::move(inOther._text)),
      _children(std::move(inOther._children))
{
}

Json& Json::operator=(Json inOther) noexcept
{
    std::swap(_kind, inOther._kind);
    _text.swap(inOther._text);
    _children.swap(inOther._children);
    return *this;
}

Json::~Json() = default;

const std::string& Json::Text() const
{
    return IsText() ? _text : NO_TEXT;
}
int Json::Int() const
{
    return ::Text::ToInt(Text()).value_or(0);
}
int64_t Json::Long() const
{
    return ::Text::ToLong(Text()).value_or(0);
}
float Json::Float() const
{
    return ::Text::ToFloat(Text()).value_or(0);
}
double Json::Double() const
{
    return ::Text::ToDouble(Text()).value_or(0);
}
bool Json::Bool() const
{
    return !Text().empty() && !::Text::EqualsIgnoringCase(::Text::Trim(Text()), "false");
}

const Json::ItemList& Json::Items() const
{
    return IsArray() ? _children->items : NO_ITEMS;
}
const Json::MemberList& Json::Members() const
{
    return IsObject() ? _children->members : NO_MEMBERS;
}
size_t Json::Count() const
{
    return Items().size() + Members().size();
}
bool Json::Has(std::string_view inKey) const
{
    return IsObject() && _children->Find(inKey) != Children::NONE;
}

const Json& Json::operator[](std::string_view inKey) const
{
    const size_t place = IsObject() ? _children->Find(inKey) : Children::NONE;
    return place == Children::NONE ? NOTHING : _children->members[place].value;
}

const Json& Json::operator[](size_t inIndex) const
{
    return inIndex < Items().size() ? Items()[inIndex] : NOTHING;
}

Json& Json::Set(std::string_view inKey, Json inValue)
{
    At(inKey) = std::move(inValue);
    return *this;
}

Json& Json::At(std::string_view inKey)
{
    if (!IsObject())
        *this = Object();
    const size_t place = _children->Find(inKey);
    return place == Children::NONE ? _children->Append(inKey) : _children->members[place].value;
}

Json& Json::Add(Json inValue)
{
    if (IsObject())
        return Set(FreshKey(), std::move(inValue));
    if (!IsArray())
        *this = Array();
    _children->items.push_back(std::move(inValue));
    return *this;
}

void Json::Remove(std::string_view inKey)
{
    const size_t place = IsObject() ? _children->Find(inKey) : Children::NONE;
    if (place == Children::NONE)
        return;
    _children->members.erase(_children->members.begin() + place);
    _children->MakeIndex();
}

bool operator==(const Json& inA, const Json& inB)
{
    const auto isSameMember = [](const Json::Member& a, const Json::Member& b) {
        return a.key == b.key && a.value == b.value;
    };
    return inA._kind == inB._kind && inA.Text() == inB.Text() && inA.Items() == inB.Items() &&
           std::ranges::equal(inA.Members(), inB.Members(), isSameMember);
}

namespace {
void WriteQuoted(std::string_view inText, std::string& outText)
{
    outText += '"';
    for (const char character : inText) {
        static constexpr std::string_view ESCAPED = "\"\\\b\t\n\f\r", NAMES = "\"\\btnfr";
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
    explicit TextReader(std::string_view inText)
        : _begin(inText.data()), _at(_begin), _end(_begin + inText.size())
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
        if (inDepth > DEEPEST)
            Fail("too deep");
        SkipBlanks();
        if (Take('{')) {
            outValue = Json::Object();
            ReadList('}', [&] {
                Expect('"');
                const std::string_view key = ReadQuoted();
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
                _at += 2;
                units += ReadUnit();
            }
            _unescaped += Text::FromUtf16(units);
            return;
        }
        static constexpr std::string_view NAMES = "btnfr", CHARACTERS = "\b\t\n\f\r";
        const size_t place = NAMES.find(name);
        _unescaped += place == std::string_view::npos ? name : CHARACTERS[place];
    }

    char16_t ReadUnit()
    {
        int unit = 0;
        for (int i = 0; i < 4; ++i) {
            static constexpr std::string_view DIGITS = "0123456789abcdef0123456789ABCDEF";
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
        const size_t column = before.size() - (before.rfind('\n') + 1) + 1;
        throw std::runtime_error(Text::Format("line {0}, column {1}: {2}", int64_t(line), column, inWhat));
    }

    const char* _begin;
    const char* _at;
    const char* _end;
    std::string _unescaped;
};

/// What stands before each value in the binary form.
enum ETag : uint8_t { ARRAY = 1, OBJECT, TEXT, INTEGER, DOUBLE, TRUTH, FLOAT };

template <class Number> void WriteRaw(Number inNumber, std::string& outBytes)
{
    outBytes.append(reinterpret_cast<const char*>(&inNumber), sizeof inNumber);
}

void WriteString(std::string_view inText, std::string& outBytes)
{
    size_t length = inText.size();
    for (; length >= 0x80; length >>= 7)
        outBytes += char(length | 0x80);
    outBytes += char(length);
    outBytes += inText;
}

/// A text is kept as a number only when the number gives the very same text again.
void WriteScalar(const std::string& inText, std::string& outBytes)
{
    const auto written = [&](ETag inTag, auto inNumber, const std::string& inTextOfNumber) {
        if (inTextOfNumber != inText)
            return false;
        outBytes += char(inTag);
        WriteRaw(inNumber, outBytes);
        return true;
    };
    if (inText == "True" || inText == "False") {
        written(TRUTH, inText == "True", inText);
        return;
    }
    const bool mayBeNumber =
        !inText.empty() && inText.size() < 32 && (inText[0] == '-' || std::isdigit(uint8_t(inText[0])));
    if (mayBeNumber) {
        const int integer = Text::ToInt(inText).value_or(0);
        const float single = Text::ToFloat(inText).value_or(0);
        const double precise = Text::ToDouble(inText).value_or(0);
        if (written(INTEGER, integer, std::to_string(integer)) ||
            written(FLOAT, single, Text::FromNumber(single)) ||
            written(DOUBLE, precise, Text::FromNumber(precise)))
            return;
    }
    outBytes += char(TEXT);
    WriteString(inText, outBytes);
}

void WriteNode(const Json& inValue, std::string& outBytes)
{
    if (inValue.IsObject()) {
        outBytes += char(OBJECT);
        WriteRaw(int32_t(inValue.Count()), outBytes);
        for (const auto& [key, value] : inValue.Members()) {
            WriteString(key, outBytes);
            WriteNode(value, outBytes);
        }
    } else if (inValue.IsArray()) {
        outBytes += char(ARRAY);
        WriteRaw(int32_t(inValue.Count()), outBytes);
        for (const Json& item : inValue.Items())
            WriteNode(item, outBytes);
    } else
        WriteScalar(inValue.Text(), outBytes);
}

class BinaryReader {
public:
    explicit BinaryReader(std::string_view inBytes) : _left(inBytes) {}

    Json Read()
    {
        Json result;
        ReadNode(result, 0);
        return result;
    }

private:
    void ReadNode(Json& outValue, int inDepth)
    {
        if (inDepth > DEEPEST)
            throw std::runtime_error("too deep");
        const auto tag = Number<uint8_t>();
        switch (tag) {
        case ARRAY:
            outValue = Json::Array();
            for (int32_t left = Number<int32_t>(); left > 0; --left) {
                Json item;
                ReadNode(item, inDepth + 1);
                outValue.Add(std::move(item));
            }
            break;
        case OBJECT:
            outValue = Json::Object();
            for (int32_t left = Number<int32_t>(); left > 0; --left)
                ReadNode(outValue.At(String()), inDepth + 1);
            break;
        case TEXT:
            outValue = Json(String());
            break;
        case INTEGER:
            outValue = Json(Number<int32_t>());
            break;
        case DOUBLE:
            outValue = Json(Number<double>());
            break;
        case TRUTH:
            outValue = Json(Number<uint8_t>() != 0);
            break;
        case FLOAT:
            outValue = Json(Number<float>());
            break;
        default:
            throw std::runtime_error("Error deserializing JSON. Unknown tag: " + std::to_string(tag));
        }
    }

    template <class Number_> Number_ Number()
    {
        Number_ result;
        std::memcpy(&result, Take(sizeof result).data(), sizeof result);
        return result;
    }

    std::string_view String()
    {
        uint64_t length = 0;
        for (int shift = 0; shift < 35; shift += 7) {
            const auto part = Number<uint8_t>();
            length |= uint64_t(part & 0x7F) << shift;
            if (part < 0x80)
                return Take(length);
        }
        throw std::runtime_error("a broken length");
    }

    std::string_view Take(size_t inLength)
    {
        if (inLength > _left.size())
            throw std::runtime_error("cut short");
        const std::string_view result = _left.substr(0, inLength);
        _left.remove_prefix(inLength);
        return result;
    }

    std::string_view _left;
};

template <class Reader> Json ReadOrReport(std::string_view inData, std::string_view inSource)
{
    try {
        return Reader(inData).Read();
    } catch (const std::runtime_error& error) {
        Log::Error(std::string(inSource) + ": " + error.what());
        return {};
    }
}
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

std::string Json::ToBinary() const
{
    std::string result;
    WriteNode(*this, result);
    return result;
}

Json Json::Parse(std::string_view inText, std::string_view inSource)
{
    return ReadOrReport<TextReader>(inText, inSource);
}

Json Json::FromBinary(std::string_view inBytes, std::string_view inSource)
{
    return ReadOrReport<BinaryReader>(inBytes, inSource);
}
