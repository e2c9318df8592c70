#pragma once
#include "base/Fields.h"
#include "base/Log.h"

/// Reading what comes from the server, from tables and from files, where anything may be missing.
namespace ExtensionMethod {
/// Nothing, or one of the words "null" and "none" in any letter case: how the server and its tables say that
/// there is no value.
bool IsNullOrEmpty(std::string_view inText);

/// 0 or false for every text that is no such value.
inline int IntValue(std::string_view inText)
{
    return Text::ToInt(inText).value_or(0);
}
inline int64_t LongValue(std::string_view inText)
{
    return Text::ToLong(inText).value_or(0);
}
inline float FloatValue(std::string_view inText)
{
    return Text::ToFloat(inText).value_or(0);
}
inline double DoubleValue(std::string_view inText)
{
    return Text::ToDouble(inText).value_or(0);
}
inline bool BoolValue(std::string_view inText)
{
    return Text::EqualsIgnoringCase(Text::Trim(inText), "true");
}
/// The value of that name (see `EnumNames`), in any letter case.
template <class E> E ToEnum(std::string_view inText, E inDefault)
{
    for (const auto& [name, value] : EnumNames<E>::NAMES)
        if (Text::EqualsIgnoringCase(name, Text::Trim(inText)))
            return value;
    return inDefault;
}

// ---- Texts

/// 32 hexadecimal digits in lower case.
std::string MD5(std::string_view inText);
/// As a part of a web address: everything but letters, digits, "-", "_", "." and "~" as %XX.
std::string Escape(std::string_view inText);
std::string Unescape(std::string_view inText);
/// A text longer than inLength loses its end to "..."; counted in UTF-16 units, as all lengths that players
/// see.
std::string Short(std::string_view inText, int inLength);
/// Everything but printable ASCII as "\u" and four digits.
std::string UTF8(std::string_view inText);
/// "user_info": "UserInfo"
std::string ConvertClassString(std::string_view inText);
/// Moves every unit by inShift, around the end; the negative shift brings the text back.
std::u16string Obfuscate(std::u16string_view inText, int inShift);

/// Exchanges elements between the first and the second half; the last of an odd number stays where it is.
void ShuffleIntList(std::vector<int>& ioList);

// ---- Records with fields: see `FieldList`. `ToJson` and `FromJson` serve fields of every kind.

template <class... T> bool IsOneOf(const FieldType& inType)
{
    return ((&inType == &FieldTypeOf<T>()) || ...);
}

/// A member for each number, truth value and text of the record.
template <class Record> Json EncodeToJsonClass(const Record& inRecord)
{
    Json result = Json::Object();
    ForEachField(const_cast<Record&>(inRecord),
                 [&](const char* inName, const FieldType& inType, void* inField) {
                     if (IsOneOf<bool, int, float, double, std::string>(inType))
                         result.Set(inName, inType.write(inField));
                 });
    return result;
}

/// Fills the record's int, float, bool and text fields; what the object lacks becomes 0, false or "". A
/// record with a `Parse` of its own then reads the rest. False, and one log line, when there is no object.
template <class Record> bool DecodeTo(const Json& inObject, Record& outRecord)
{
    if (inObject.IsNothing()) {
        Log::Info("Not JsonClass!!!");
        return false;
    }
    ForEachField(outRecord, [&](const char* inName, const FieldType& inType, void* outField) {
        if (IsOneOf<bool, int, float, std::string>(inType))
            inType.read(outField, inObject[inName]);
    });
    if constexpr (requires { outRecord.Parse(inObject); })
        outRecord.Parse(inObject);
    return true;
}

/// For people: the type, then a line for each field.
template <class Record> std::string Obj2String(const Record& inRecord)
{
    std::string result = TypeName<Record>() + "\n";
    const Json record = ToJson(inRecord);
    for (const auto& [name, value] : record.Members())
        result += name + ":" + (value.IsText() ? value.Text() : value.ToText()) + "\n";
    return result;
}
/// A list of the items' texts.
template <class T> Json ToJSONArray(const std::vector<T>& inList)
{
    Json array = Json::Array();
    for (const T& item : inList)
        array.Add(TextForm<T>::Write(item));
    return array;
}
/// The text as the system's encoding, UTF-8, can hold it: damaged sequences become U+FFFD.
inline std::string Unicode(std::string_view inText)
{
    return Text::FromUtf16(Text::ToUtf16(inText));
}
/// For spreadsheets: a line of names and a line of values, each with a tab behind it.
template <class Record> std::string ToStringTab(const Record& inRecord)
{
    std::string names, values;
    const Json record = ToJson(inRecord);
    for (const auto& [name, value] : record.Members()) {
        names += name + "\t";
        values += (value.IsText() ? value.Text() : value.ToText()) + "\t";
    }
    return names + "\n" + values + "\n";
}
} // namespace ExtensionMethod
