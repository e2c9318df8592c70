#include "base/JsonBudget.h"
#include "base/Text.h"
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

/// The name as a number in a base that only this run of the program knows. Else somebody could make up names
/// that all belong into one slot, and each of them would be compared with all before it.
uint64_t Hash(std::string_view inName)
{
    constexpr uint64_t PRIME = INT32_MAX;
    static const uint64_t BASE = 2 + std::random_device()() % (PRIME - 2);
    uint64_t hash = 1;
    for (const char letter : inName)
        hash = (hash + uint8_t(letter)) * BASE % PRIME;
    return hash;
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
        // Most objects have up to two members or a handful, and moving them is dear.
        if (members.empty() || members.size() == 2)
            members.reserve(members.empty() ? 2 : 8);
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
