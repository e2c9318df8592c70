#include "storage/JsonObject.h"
#include "base/Log.h"
#include "engine/files/Disk.h"

bool JsonObject::FromJson(std::string_view inText)
{
    const Json object = Json::Parse(inText, ReadableTypeName(typeid(*this).name()));
    if (!object.IsObject()) {
        if (!object.IsNothing()) // else it has been reported
            Log::Error(ReadableTypeName(typeid(*this).name()) + ": no JSON object: " + std::string(inText));
        return false;
    }
    ForEachField(*this, [&](const char* inName, const FieldType& inType, void* outField) {
        if (object.Has(inName))
            inType.read(outField, object[inName]);
    });
    OnAfterDeserialize();
    return true;
}

std::string JsonObject::ToJson(bool inIsForReading) const
{
    auto& record = const_cast<JsonObject&>(*this);
    record.OnBeforeSerialize();
    Json object = Json::Object();
    ForEachField(record, [&](const char* inName, const FieldType& inType, void* inField) {
        object.Set(inName, inType.write(inField));
    });
    return inIsForReading ? object.ToLines() : object.ToText();
}

bool JsonObject::FromFile(const std::string& inFile)
{
    const auto text = Disk::Read(inFile);
    if (!text)
        Log::Error("File not find: " + inFile);
    return text && FromJson(*text);
}

bool JsonObject::ToFile(const std::string& inFile) const
{
    const bool isWritten = Disk::Write(inFile, ToJson());
    if (!isWritten)
        Log::Error("Could not save to file: '" + ReadableTypeName(typeid(*this).name()) + "' " + inFile);
    return isWritten;
}
