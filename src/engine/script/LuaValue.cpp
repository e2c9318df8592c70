#include "engine/script/LuaValue.h"

namespace {
template <class T> std::optional<T> Found(const T* inValue)
{
    return inValue ? std::optional(*inValue) : std::nullopt;
}

template <class F> const LuaValue& Find(const LuaValue::Table& inTable, F inIsKey)
{
    static const LuaValue NIL;
    const auto found = std::ranges::find_if(inTable, inIsKey, &LuaValue::Member::key);
    return found == inTable.end() ? NIL : found->value;
}
} // namespace

LuaValue::LuaValue() = default;

// Lua's own order of keys is another one at each start.
LuaValue::LuaValue(Kinds inValue) : _value(std::move(inValue))
{
    if (auto* table = std::get_if<Table>(&_value))
        std::ranges::sort(*table, {}, [](const Member& inMember) {
            const LuaValue& key = inMember.key;
            return std::tuple(key._value.index(), key.Whole(), key.Number(),
                              key.Text() ? std::string_view(*key.Text()) : "");
        });
}

std::optional<bool> LuaValue::Flag() const
{
    return Found(std::get_if<bool>(&_value));
}

std::optional<int64_t> LuaValue::Whole() const
{
    return Found(std::get_if<int64_t>(&_value));
}

std::optional<double> LuaValue::Number() const
{
    return Whole() ? double(*Whole()) : Found(std::get_if<double>(&_value));
}

const LuaValue::Table& LuaValue::Members() const
{
    static const Table NONE;
    return IsTable() ? std::get<Table>(_value) : NONE;
}

const LuaValue& LuaValue::operator[](std::string_view inKey) const
{
    return Find(Members(), [=](const LuaValue& inEach) { return inEach.Text() && *inEach.Text() == inKey; });
}

const LuaValue& LuaValue::operator[](int64_t inKey) const
{
    return Find(Members(), [=](const LuaValue& inEach) { return inEach.Whole() == inKey; });
}

std::vector<LuaValue> LuaValue::Items() const
{
    std::vector<LuaValue> items;
    for (const auto& [key, value] : Members())
        if (key.Whole() == int64_t(items.size()) + 1)
            items.push_back(value);
    return items;
}
