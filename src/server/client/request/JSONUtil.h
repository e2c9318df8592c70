#pragma once
#include "engine/Geometry.h"
#include "foundation/helpers/ExtensionMethod.h"
#include <set>

/// Members of an object that may lack them; each kind has its own value for that.
namespace JSONUtil {
inline int GetInt(const Json& inNode, std::string_view inKey)
{
    return inNode.Has(inKey) ? inNode[inKey].Int() : -1;
}
inline float GetFloat(const Json& inNode, std::string_view inKey)
{
    return inNode.Has(inKey) ? inNode[inKey].Float() : 0.5f;
}
inline std::string GetString(const Json& inNode, std::string_view inKey)
{
    return inNode[inKey].Text();
}
inline Json GetJSONNode(const Json& inNode, std::string_view inKey)
{
    return inNode.Has(inKey) ? inNode[inKey] : Json("");
}
inline Vec3 GetVector3(const Json& inNode, std::string_view inKey)
{
    const Json& vector = inNode[inKey];
    return {vector["x"].Float(), vector["y"].Float(), vector["z"].Float()};
}
inline Vec2 GetVector2(const Json& inNode, std::string_view inKey)
{
    const Json& vector = inNode[inKey];
    return {vector["x"].Float(), vector["y"].Float()};
}
} // namespace JSONUtil

/// Records with fields, for web forms and spreadsheets.
namespace JsonParseObject {
using ExtensionMethod::EncodeToJsonClass, ExtensionMethod::ToStringTab;

/// The texts of the record; fields of other kinds are "".
template <class Record> OrderedMap<std::string, std::string> EncodeToDictionary(const Record& inRecord)
{
    OrderedMap<std::string, std::string> result;
    ForEachField(const_cast<Record&>(inRecord),
                 [&](const char* inName, const FieldType& inType, void* inField) {
                     const bool isText = ExtensionMethod::IsOneOf<std::string>(inType);
                     result[inName] = isText ? *static_cast<std::string*>(inField) : "";
                 });
    return result;
}

/// Reads the lines of `ToStringTab`. Throws std::invalid_argument when they don't fit each other, or a field
/// has no value that it can take; those before it are set by then.
template <class Record> void ParseFromTsv(const std::vector<std::string>& inLines, Record& outRecord)
{
    const auto names = Text::Split(inLines.at(0), '\t'), values = Text::Split(inLines.at(1), '\t');
    if (values.size() < names.size() || std::set(names.begin(), names.end()).size() < names.size())
        throw std::invalid_argument("Each name needs a value, and a place of its own");
    ForEachField(outRecord, [&](const char* inName, const FieldType& inType, void* outField) {
        if (!ExtensionMethod::IsOneOf<bool, int, float, std::string>(inType))
            return;
        const size_t place = size_t(std::ranges::find(names, inName) - names.begin());
        if (place >= names.size() || !inType.readText(outField, values[place]))
            throw std::invalid_argument(std::string("No value for ") + inName);
    });
}
} // namespace JsonParseObject
