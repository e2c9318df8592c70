#pragma once
#include "base/Common.h"

/// What a script gave, of the kind that it has there: 2.5 is not "2.5", and true is not "True". Asked for as
/// another kind, it gives none.
///
///     if (const std::string* name = event["ObjectName"].Text()) …
///     for (const auto& [id, event] : events.Members()) …
class LuaValue {
public:
    struct Member;
    using Table = std::vector<Member>;
    /// Functions and their like arrive as nil.
    using Kinds = std::variant<std::monostate, bool, int64_t, double, std::string, Table>;
    LuaValue();
    explicit LuaValue(Kinds inValue);

    bool IsNil() const { return _value.index() == 0; }
    bool IsTable() const { return std::holds_alternative<Table>(_value); }
    std::optional<bool> Flag() const;
    /// With all of its 64 bits.
    std::optional<int64_t> Whole() const;
    /// Whole or not.
    std::optional<double> Number() const;
    const std::string* Text() const { return std::get_if<std::string>(&_value); }

    /// Of a table, by key: numbers first, then texts, each rising.
    const Table& Members() const;
    /// Nil when there is none.
    const LuaValue& operator[](std::string_view inKey) const;
    const LuaValue& operator[](int64_t inKey) const;
    /// Of a table, those under 1, 2, 3 up to the first gap.
    std::vector<LuaValue> Items() const;

private:
    Kinds _value;
};

struct LuaValue::Member {
    LuaValue key, value;
};
