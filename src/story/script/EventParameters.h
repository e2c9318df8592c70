#pragma once
#include "base/Fields.h"
#include "engine/Geometry.h"
#include "engine/script/LuaValue.h"

enum class ECharacterDirection;
enum class ETextAlign;
struct SoundData;

/// The "events" table of one event, read by the type that a kind expects. What is missing takes the default;
/// what can't be read throws std::invalid_argument, and the script doesn't load.
///
///     _speed = p.Convert("Speed", 0.f);
///     _animationName = p.Find<std::string>("AnimationName");        none when it is missing
class EventParameters {
public:
    explicit EventParameters(const LuaValue& inTable) : _table(inTable) {}

    bool Contains(std::string_view inKey) const { return !_table[inKey].IsNil(); }
    template <class T> std::optional<T> Find(std::string_view inKey) const
    {
        if (!Contains(inKey))
            return std::nullopt;
        T value{};
        Read(_table[inKey], value);
        return value;
    }
    template <class T> T Convert(std::string_view inKey, T inDefault) const
    {
        return Find<T>(inKey).value_or(inDefault);
    }
    std::string Convert(std::string_view inKey, const char* inDefault = "") const
    {
        return Convert(inKey, std::string(inDefault));
    }
    /// "a:1,b:2" as its entries, each with at least so many parts; none for an empty text.
    std::vector<std::vector<std::string>> Entries(std::string_view inKey, size_t inPartCount) const;

    /// With the wrong number of parts they give zero, and black.
    static Vec2 ConvertToVector2(std::string_view inText);
    static Vec3 ConvertToVector3(std::string_view inText);
    static Color ConvertToColor(std::string_view inText);
    /// A half goes to the even neighbour.
    static int64_t ConvertToLong(const LuaValue& inValue);

    /// The member of exactly that name, or of that number.
    template <class E, class Names> static E Member(std::string_view inText, const Names& inNames)
    {
        for (const auto& [name, member] : inNames)
            if (name == inText || Text::ToInt(inText) == int(member))
                return member;
        Refuse(inText, "member");
    }
    template <class E> static E Member(std::string_view inText)
    {
        return Member<E>(inText, EnumNames<E>::NAMES);
    }
    [[noreturn]] static void Refuse(std::string_view inText, std::string_view inExpected);

private:
    static const std::string& TextOf(const LuaValue& inValue);
    static void Read(const LuaValue& inValue, std::string& outValue) { outValue = TextOf(inValue); }
    static void Read(const LuaValue& inValue, int& outValue);
    static void Read(const LuaValue& inValue, bool& outValue);
    static void Read(const LuaValue& inValue, float& outValue);
    static void Read(const LuaValue& inValue, Vec2& outValue)
    {
        outValue = ConvertToVector2(TextOf(inValue));
    }
    static void Read(const LuaValue& inValue, Vec3& outValue)
    {
        outValue = ConvertToVector3(TextOf(inValue));
    }
    static void Read(const LuaValue& inValue, Color& outValue) { outValue = ConvertToColor(TextOf(inValue)); }
    static void Read(const LuaValue& inValue, SoundData& outValue);
    static void Read(const LuaValue& inValue, ETextAlign& outValue);
    static void Read(const LuaValue& inValue, ECharacterDirection& outValue);
    template <class E>
    requires std::is_enum_v<E>
    static void Read(const LuaValue& inValue, E& outValue) { outValue = Member<E>(TextOf(inValue)); }

    const LuaValue& _table;
};
