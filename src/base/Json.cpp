#include "base/JsonBudget.h"
#include "base/Text.h"
#include <bit>
#include <random>

namespace {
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

/// SipHash-1-3, with a key that only this run of the program knows. Else somebody could make up names that
/// all belong into one slot, and each of them would be compared with all before it.
uint64_t Hash(std::string_view inName)
{
    static const std::array<uint64_t, 2> KEY = [] {
        std::random_device source;
        const auto half = [&] { return uint64_t(source()) << 32 | source(); };
        return std::array{half(), half()};
    }();
    uint64_t a = KEY[0] ^ 0x736f6d6570736575, b = KEY[1] ^ 0x646f72616e646f6d;
    uint64_t c = KEY[0] ^ 0x6c7967656e657261, d = KEY[1] ^ 0x7465646279746573;
    const auto stir = [&] {
        a += b, b = std::rotl(b, 13) ^ a, a = std::rotl(a, 32), c += d, d = std::rotl(d, 16) ^ c;
        a += d, d = std::rotl(d, 21) ^ a, c += b, b = std::rotl(b, 17) ^ c, c = std::rotl(c, 32);
    };
    const auto take = [&](uint64_t inWord) { d ^= inWord, stir(), a ^= inWord; };
    uint64_t word, last = uint64_t(inName.size()) << 56;
    for (; inName.size() >= sizeof word; inName.remove_prefix(sizeof word)) {
        std::memcpy(&word, inName.data(), sizeof word);
        take(word);
    }
    inName.copy(reinterpret_cast<char*>(&last), sizeof last);
    take(last);
    c ^= 0xff;
    stir(), stir(), stir();
    return a ^ b ^ c ^ d;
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

    /// Made when it is missing.
    Json& At(std::string_view inKey)
    {
        const size_t slot = slots.empty() ? 0 : SlotFor(inKey);
        const size_t place = slots.empty() ? Find(inKey) : size_t(slots[slot]) - 1;
        if (place != NONE)
            return members[place].value;
        // Most objects have up to two members or a handful, and moving them is dear.
        if (members.empty() || members.size() == 2)
            members.reserve(members.empty() ? 2 : 8);
        members.push_back({std::string(inKey), Json()});
        if (members.size() >= INDEXED_FROM) {
            if (slots.size() < members.size() * 2)
                MakeIndex();
            else
                slots[slot] = uint32_t(members.size());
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
        size_t slot = Hash(inKey) & mask;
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
    return _children->At(inKey);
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

int64_t Json::Memory() const
{
    int64_t bytes = JsonBudget::BytesOf(IsObject() || IsArray());
    for (const Json& item : Items())
        bytes += item.Memory();
    for (const auto& [key, value] : Members())
        bytes += value.Memory();
    return bytes;
}

bool operator==(const Json& inA, const Json& inB)
{
    const auto isSameMember = [](const Json::Member& a, const Json::Member& b) {
        return a.key == b.key && a.value == b.value;
    };
    return inA._kind == inB._kind && inA.Text() == inB.Text() && inA.Items() == inB.Items() &&
           std::ranges::equal(inA.Members(), inB.Members(), isSameMember);
}
