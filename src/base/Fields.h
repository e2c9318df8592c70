#pragma once
#include "base/Json.h"
#include "base/Maybe.h"
#include "base/OrderedMap.h"
#include "base/Ref.h"
#include "base/Text.h"
#include "base/TypeName.h"

/// A class names its fields once, in declaration order:
///
///     void Fields(FieldList& f) { f("id", id)("count", count)("TXT_time", _time); }
///
/// That list then serves templates, copies, JSON and saved records. What a field can be is said by the kinds
/// below: plain values, enumerations, JSON, references, lists, maps, records with fields of their own, and
/// what may be missing.
class FieldList;

template <class T>
concept HasFields = requires(T& inRecord, FieldList& inFields)
{
    inRecord.Fields(inFields);
};

/// How a value of type T reads from text and is written as text. Types of other layers specialise it.
template <class T> struct TextForm;

template <class T>
concept HasTextForm = requires(T& inValue)
{
    TextForm<T>::Read(std::string_view(), inValue);
};

/// What can be done with a field whose type is not known at compile time.
struct FieldType {
    /// As in the source: "int", "float", "double", "bool", "std::string", "Ref<BitmapFont>" …
    const std::string& (*name)();
    /// Makes a value of this type, with its defaults.
    std::shared_ptr<void> (*make)();
    void (*copy)(void* inTo, const void* inFrom);
    void (*read)(void* inField, const Json& inValue);
    Json (*write)(const void* inField);
    /// False when the text is no such value. None for records, lists and references.
    bool (*readText)(void* inField, std::string_view inText);

    /// Only for references. Refer gives false when the object is of another type.
    bool (*refer)(void* inField, Tracked* inObject);
    Tracked* (*referred)(const void* inField);

    /// Only for lists: appends an element and returns it with its type.
    const FieldType* element;
    void* (*append)(void* inField);
    size_t (*count)(const void* inField);
    void* (*at)(void* inField, size_t inIndex);

    /// Only for records.
    void (*fields)(void* inField, FieldList& inList);
    /// Of records that declare `ParsesItself`: their own `Parse`.
    void (*parse)(void* inField, const Json& inValue);
};

template <class T> const FieldType& FieldTypeOf();

/// Visits the fields of an object, one by one.
class FieldList {
public:
    template <class T> FieldList& operator()(const char* inName, T& inField)
    {
        Visit(inName, FieldTypeOf<T>(), &inField);
        return *this;
    }
    /// The fields after this one are read and kept, but not sent: see `ServerRecord`.
    virtual FieldList& OnlyRead() { return *this; }

protected:
    ~FieldList() = default;
    virtual void Visit(const char* inName, const FieldType& inType, void* inField) = 0;
};

/// A field list that calls a function for each field.
template <class F> class EachField final : public FieldList {
public:
    explicit EachField(F inCall) : _call(std::move(inCall)) {}

private:
    void Visit(const char* inName, const FieldType& inType, void* inField) override
    {
        _call(inName, inType, inField);
    }
    F _call;
};

template <class T, class F> void ForEachField(T& inRecord, F inCall)
{
    EachField<F> list(std::move(inCall));
    inRecord.Fields(list);
}

// ---- JSON of any value that can be a field

template <class T> Json ToJson(const T& inValue)
{
    return FieldTypeOf<T>().write(&inValue);
}
template <class T> void FromJson(const Json& inJson, T& outValue)
{
    FieldTypeOf<T>().read(&outValue, inJson);
}
template <class T> T FromJson(const Json& inJson)
{
    T value{};
    FromJson(inJson, value);
    return value;
}

// ---- The kinds of fields

template <> struct TextForm<std::string> {
    static bool Read(std::string_view inText, std::string& outValue) { return outValue = inText, true; }
    static std::string Write(const std::string& inValue) { return inValue; }
};
template <> struct TextForm<bool> {
    static bool Read(std::string_view inText, bool& outValue)
    {
        outValue = Text::EqualsIgnoringCase(Text::Trim(inText), "true");
        return outValue || Text::EqualsIgnoringCase(Text::Trim(inText), "false");
    }
    static std::string Write(bool inValue) { return inValue ? "True" : "False"; }
};
template <class T, std::optional<T> (*PARSE)(std::string_view)> struct NumberForm {
    static bool Read(std::string_view inText, T& outValue)
    {
        const auto value = PARSE(inText);
        outValue = value.value_or(T());
        return value.has_value();
    }
    static std::string Write(T inValue)
    {
        if constexpr (std::is_integral_v<T>)
            return std::to_string(inValue);
        else
            return Text::FromNumberExactly(inValue);
    }
};
template <> struct TextForm<int> : NumberForm<int, Text::ToInt> {
};
template <> struct TextForm<int64_t> : NumberForm<int64_t, Text::ToLong> {
};
template <> struct TextForm<float> : NumberForm<float, Text::ToFloat> {
};
template <> struct TextForm<double> : NumberForm<double, Text::ToDouble> {
};

/// Enumerations are numbers; a specialisation of `EnumNames` lets templates use their names.
template <class E> struct EnumNames {
    static constexpr std::span<const std::pair<std::string_view, E>> NAMES = {};
};
/// The name of a value, or its number when it has none.
template <class E> std::string NameOf(E inValue)
{
    for (const auto& [name, value] : EnumNames<E>::NAMES)
        if (value == inValue)
            return std::string(name);
    return std::to_string(int(inValue));
}
template <class E>
requires std::is_enum_v<E>
struct TextForm<E> {
    static bool Read(std::string_view inText, E& outValue)
    {
        for (const auto& [name, value] : EnumNames<E>::NAMES)
            if (Text::EqualsIgnoringCase(name, inText))
                return outValue = value, true;
        const auto number = Text::ToInt(inText);
        outValue = E(number.value_or(0));
        return number.has_value();
    }
    static std::string Write(E inValue) { return std::to_string(int(inValue)); }
};

namespace FieldKinds {
template <class T> inline constexpr bool IS_REF = false;
template <class T> inline constexpr bool IS_REF<Ref<T>> = true;
template <class T> inline constexpr bool IS_LIST = false;
template <class T> inline constexpr bool IS_LIST<std::vector<T>> = true;
template <class T> inline constexpr bool IS_MAP = false;
template <class V> inline constexpr bool IS_MAP<OrderedMap<std::string, V>> = true;
template <class T> inline constexpr bool IS_MAYBE = false;
template <class T> inline constexpr bool IS_MAYBE<Maybe<T>> = true;

/// One control block for all types: `make_shared` would compile another for each.
std::shared_ptr<void> Own(void* inValue, void (*inDelete)(void*));

template <class T> FieldType Make()
{
    FieldType type{};
    type.name = []() -> const std::string& { return TypeName<T>(); };
    type.make = [] {
        return Own(new T(), [](void* inValue) { std::default_delete<T>()(static_cast<T*>(inValue)); });
    };
    type.copy = [](void* inTo, const void* inFrom) {
        *static_cast<T*>(inTo) = *static_cast<const T*>(inFrom);
    };
    type.read = [](void*, const Json&) {};
    type.write = [](const void*) { return Json(); };
    if constexpr (IS_REF<T>) {
        type.refer = [](void* inField, Tracked* inObject) {
            auto& field = *static_cast<T*>(inField);
            field = Ref<Tracked>(inObject).As<std::remove_reference_t<decltype(*field)>>();
            return !inObject || field;
        };
        type.referred = [](const void* inField) {
            return dynamic_cast<Tracked*>(static_cast<const T*>(inField)->Get());
        };
    } else if constexpr (IS_LIST<T>) {
        using Item = typename T::value_type;
        type.element = &FieldTypeOf<Item>();
        type.append = [](void* inField) -> void* { return &static_cast<T*>(inField)->emplace_back(); };
        type.count = [](const void* inField) { return static_cast<const T*>(inField)->size(); };
        type.at = [](void* inField, size_t inIndex) -> void* {
            return &(*static_cast<T*>(inField))[inIndex];
        };
        type.read = [](void* inField, const Json& inValue) {
            auto& list = *static_cast<T*>(inField);
            list.clear();
            for (const Json& item : inValue.Items())
                FromJson(item, list.emplace_back());
        };
        type.write = [](const void* inField) {
            Json result = Json::Array();
            for (const auto& item : *static_cast<const T*>(inField))
                result.Add(ToJson(item));
            return result;
        };
    } else if constexpr (IS_MAP<T>) {
        type.read = [](void* inField, const Json& inValue) {
            auto& map = *static_cast<T*>(inField);
            map.clear();
            for (const auto& [key, value] : inValue.Members())
                FromJson(value, map[key]);
        };
        type.write = [](const void* inField) {
            Json result = Json::Object();
            for (const auto& [key, value] : *static_cast<const T*>(inField))
                result.Set(key, ToJson(value));
            return result;
        };
    } else if constexpr (IS_MAYBE<T>) {
        using Value = std::remove_cvref_t<decltype(*std::declval<T>())>;
        type.read = [](void* inField, const Json& inValue) {
            auto& field = *static_cast<T*>(inField) = T();
            if (HasFields<Value> ? inValue.IsObject() : !inValue.IsNothing())
                FromJson(inValue, field.Edit());
        };
        type.write = [](const void* inField) {
            const T& field = *static_cast<const T*>(inField);
            return field ? ToJson(*field) : Json();
        };
    } else if constexpr (std::is_same_v<T, Json>) {
        type.read = [](void* inField, const Json& inValue) { *static_cast<Json*>(inField) = inValue; };
        type.write = [](const void* inField) { return *static_cast<const Json*>(inField); };
    } else if constexpr (HasTextForm<T>) {
        type.readText = [](void* inField, std::string_view inText) {
            return TextForm<T>::Read(inText, *static_cast<T*>(inField));
        };
        type.read = [](void* inField, const Json& inValue) {
            // In JSON every word but "false" is true. `TextForm` takes nothing but the two words.
            if constexpr (std::is_same_v<T, bool>)
                *static_cast<T*>(inField) = inValue.Bool();
            else
                TextForm<T>::Read(inValue.Text(), *static_cast<T*>(inField));
        };
        type.write = [](const void* inField) {
            return Json(TextForm<T>::Write(*static_cast<const T*>(inField)));
        };
    } else {
        static_assert(HasFields<T>, "a field needs a text form or fields of its own");
        type.fields = [](void* inField, FieldList& inList) { static_cast<T*>(inField)->Fields(inList); };
        if constexpr (requires { typename T::ParsesItself; })
            type.parse = [](void* inField, const Json& inValue) { static_cast<T*>(inField)->Parse(inValue); };
        type.read = [](void* inField, const Json& inValue) {
            ForEachField(*static_cast<T*>(inField),
                         [&](const char* inName, const FieldType& inType, void* inPlace) {
                             inType.read(inPlace, inValue[inName]);
                         });
        };
        type.write = [](const void* inField) {
            Json result = Json::Object();
            ForEachField(*static_cast<T*>(const_cast<void*>(inField)),
                         [&](const char* inName, const FieldType& inType, void* inPlace) {
                             if (Json value = inType.write(inPlace); !value.IsNothing())
                                 result.Set(inName, std::move(value));
                         });
            return result;
        };
    }
    return type;
}
} // namespace FieldKinds

template <class T> const FieldType& FieldTypeOf()
{
    static const FieldType TYPE = FieldKinds::Make<T>();
    return TYPE;
}

// Compiled once, not by every file that sees a list of fields.
extern template const FieldType& FieldTypeOf<std::string>();
extern template const FieldType& FieldTypeOf<bool>();
extern template const FieldType& FieldTypeOf<int>();
extern template const FieldType& FieldTypeOf<int64_t>();
extern template const FieldType& FieldTypeOf<float>();
extern template const FieldType& FieldTypeOf<double>();
extern template const FieldType& FieldTypeOf<Json>();
extern template const FieldType& FieldTypeOf<std::vector<std::string>>();
extern template const FieldType& FieldTypeOf<std::vector<int>>();
