/*
 * Reads records from JSON and writes them back, both driven by the one field list that each record
 * gives in Fields.
 */
#include "server/data/records/ServerRecord.h"
#include "foundation/helpers/ExtensionMethod.h"

void ServerRecord::DecodeFromJson(const Json& inObject)
{
    ForEachField(*this, [&](const char* inName, const FieldType& inType, void* inField) {
        // A missing value leaves the field as it was, so a partial answer updates only what it
        // names.
        if (const Json& value = inObject[inName]; !value.IsNothing())
            inType.read(inField, value);
    });
    DecodeToCustomData(inObject);
}

namespace {
class Encoder final : public FieldList {
public:
    Json result = Json::Object();
    FieldList& OnlyRead() override
    {
        // Holds for all fields visited after this call, not just the next.
        _isSent = false;
        return *this;
    }

private:
    void Visit(const char* inName, const FieldType& inType, void* inField) override
    {
        if (!_isSent)
            return;
        const Json value = inType.write(inField);
        if (!ExtensionMethod::IsNullOrEmpty(value.Text()))
            result.Set(inName, value);
    }

    bool _isSent = true;
};
} // namespace

Json ServerRecord::EncodeAsJson() const
{
    Encoder encoder;
    const_cast<ServerRecord*>(this)->Fields(encoder);
    // Runs last, so a record can add or replace values.
    EncodeToCustomData(encoder.result);
    return std::move(encoder.result);
}
