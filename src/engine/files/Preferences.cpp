#include "engine/files/Preferences.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/files/Disk.h"

namespace {
struct Values {
    std::string file;
    Json all;
};

Values& Current()
{
    static auto* values = new Values;
    const std::string file = Disk::DataFolder() + "/preferences.json";
    if (values->file != file) {
        const auto text = Disk::Read(file);
        *values = {file, text ? Json::Parse(*text, file) : Json()};
    }
    return *values;
}

void Save(const Values& inValues)
{
    if (!Disk::Write(inValues.file, inValues.all.ToText()))
        Log::Error("the preferences can't be written to " + inValues.file);
}

void SetValue(std::string_view inKey, Json inValue)
{
    Values& values = Current();
    if (values.all.Has(inKey) && values.all[inKey] == inValue)
        return;
    values.all.Set(inKey, std::move(inValue));
    Save(values);
}
} // namespace

std::string Preferences::GetText(std::string_view inKey, std::string_view inDefault)
{
    const Json& all = Current().all;
    return all.Has(inKey) ? all[inKey].Text() : std::string(inDefault);
}
int Preferences::GetInt(std::string_view inKey, int inDefault)
{
    return Text::ToInt(GetText(inKey)).value_or(inDefault);
}
float Preferences::GetFloat(std::string_view inKey, float inDefault)
{
    return Text::ToFloat(GetText(inKey)).value_or(inDefault);
}

void Preferences::Set(std::string_view inKey, std::string_view inValue)
{
    SetValue(inKey, inValue);
}
void Preferences::Set(std::string_view inKey, int inValue)
{
    SetValue(inKey, inValue);
}
void Preferences::Set(std::string_view inKey, float inValue)
{
    // Enough digits to read the same number back.
    SetValue(inKey, double(inValue));
}

void Preferences::Delete(std::string_view inKey)
{
    Values& values = Current();
    if (!values.all.Has(inKey))
        return;
    values.all.Remove(inKey);
    Save(values);
}
void Preferences::DeleteAll()
{
    Values& values = Current();
    values.all = Json::Object();
    Save(values);
}
