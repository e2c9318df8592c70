/*
 * Fills an entity from JSON by walking its fields and looking each name up in the data. Fill picks
 * the way by the field's type: numbers and texts are overwritten, nested entities parse
 * themselves, lists and maps are added to, and an Array is made anew. A field whose type matches
 * none of these stays untouched.
 */
#include "server/client/local/BaseEntity.h"
#include "foundation/helpers/ExtensionMethod.h"

using ExtensionMethod::IsOneOf;

namespace {
template <class T> void Add(const Json& inData, const FieldType& inType, void* outField)
{
    using Map = OrderedMap<std::string, T>;
    if (IsOneOf<std::vector<T>>(inType))
        for (const Json& item : inData.Items())
            static_cast<std::vector<T>*>(outField)->push_back(FromJson<T>(item));
    else if (IsOneOf<Map>(inType))
        for (const auto& [key, value] : inData.Members())
            (*static_cast<Map*>(outField))[key] = FromJson<T>(value);
}

template <class T> void Rebuild(const Json& inData, const FieldType& inType, void* outField)
{
    if (!IsOneOf<GameService::Array<T>>(inType))
        return;
    // Emptied first, so that nothing of the last parse remains and data of the wrong kind leaves
    // none.
    auto& array = *static_cast<GameService::Array<T>*>(outField) = {};
    if (inData.IsNothing() || inData.IsArray())
        FromJson(inData, array.Edit());
}

void Fill(const Json& inData, const FieldType& inType, void* outField)
{
    // These two must run before the check for absent data, because a missing Array becomes an
    // empty one instead of keeping its old items.
    Rebuild<std::string>(inData, inType, outField);
    Rebuild<int>(inData, inType, outField);
    if (inData.IsNothing())
        return;
    if (IsOneOf<int64_t>(inType))
        *static_cast<int64_t*>(outField) = int64_t(inData.Double());
    else if (IsOneOf<uint32_t>(inType))
        *static_cast<uint32_t*>(outField) = uint32_t(FromJson<int>(inData));
    else if (IsOneOf<std::string, bool, int, float>(inType))
        inType.read(outField, inData);
    else if (inType.parse)
        inType.parse(outField, inData);
    else {
        Add<std::string>(inData, inType, outField);
        Add<int>(inData, inType, outField);
        Add<int64_t>(inData, inType, outField);
    }
}
} // namespace

void GameService::BaseEntity::Parse(const Json& inData)
{
    if (inData.IsNothing())
        return;
    // Comes after the check, so that parsing nothing does not empty the lists.
    Clear();
    ForEachField(*this, [&](const char* inName, const FieldType& inType, void* outField) {
        Fill(inData[inName], inType, outField);
    });
}
