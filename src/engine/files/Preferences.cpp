#include "engine/files/Preferences.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/files/Disk.h"

namespace {
struct Values {
    std::string folder, file;
    Json all;
    /// The disk doesn't have all of them yet.
    bool isAhead = false;
};

Values& Current()
{
    static auto* values = new Values;
    if (const std::string& folder = Disk::DataFolder(); values->folder != folder) {
        const std::string file = folder + "/preferences.json";
        const auto text = Disk::Read(file);
        *values = {folder, file, text ? Json::Parse(*text, file) : Json()};
    }
    return *values;
}

void Save(Values& ioValues)
{
    ioValues.isAhead = false;
    if (!Disk::Write(ioValues.file, ioValues.all.ToText()))
        Log::Error("the preferences can't be written to " + ioValues.file);
}

// Whether that changes anything.
bool Change(std::string_view inKey, Json inValue)
{
    Json& all = Current().all;
    if (all.Has(inKey) && all[inKey] == inValue)
        return false;
    all.Set(inKey, std::move(inValue));
    return true;
}

void SetValue(std::string_view inKey, Json inValue)
{
    if (Change(inKey, std::move(inValue)))
        Save(Current());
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

void Preferences::Note(std::string_view inKey, int inValue)
{
    Current().isAhead |= Change(inKey, inValue);
}
void Preferences::SaveNotes()
{
    if (Current().isAhead)
        Save(Current());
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
