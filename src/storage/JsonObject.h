#pragma once
#include "base/Fields.h"

/// The base of records that write themselves as JSON and fill themselves from it, as a text or as a file.
/// What fails is logged.
class JsonObject {
public:
    virtual ~JsonObject() = default;
    virtual void Fields(FieldList& f) = 0;
    virtual void Clear() {}

    /// Members that the text lacks leave their fields as they are.
    bool FromJson(std::string_view inText);
    std::string ToJson(bool inIsForReading = false) const;
    bool FromFile(const std::string& inFile);
    bool ToFile(const std::string& inFile) const;

protected:
    virtual void OnBeforeSerialize() {}
    virtual void OnAfterDeserialize() {}
};
