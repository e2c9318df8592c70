#include "server/client/model/AnswerKeys.h"
#include "server/client/request/ServerRequestManager.h"

namespace {
void Merge(std::string& outText, const Json& inValue)
{
    outText = inValue.Text();
}

void Merge(bool& outFlag, const Json& inValue)
{
    outFlag = inValue.Bool();
}

// What the new record lacks goes back to its usual value.
template <class Record> void Merge(Maybe<Record>& outRecord, const Json& inValue)
{
    outRecord = {};
    if (inValue.IsObject())
        outRecord.Edit().DecodeFromJson(inValue);
}

// A list is always that of the last answer.
template <class Record> void Merge(std::vector<Record>& outList, const Json& inValue)
{
    outList.clear();
    for (const Json& item : inValue.Items())
        if (item.IsObject())
            outList.emplace_back().DecodeFromJson(item);
}

// An answer names the entries that changed; the others stay.
template <class Entry> void Merge(OrderedMap<std::string, Entry>& ioSet, const Json& inValue)
{
    for (const auto& [name, value] : inValue.Members()) {
        if (!value.IsObject())
            continue;
        Entry& entry = ioSet[name];
        if constexpr (std::derived_from<Entry, ServerRecord>)
            (entry = Entry()).DecodeFromJson(value);
        else
            Merge(entry, value);
    }
}

template <auto FIELD> constexpr AnswerKey Key(const char* inName)
{
    return {inName, [](ServerModel& ioModel, const Json& inValue) { Merge(ioModel.*FIELD, inValue); },
            [](ServerModel& ioModel) {
                auto& field = ioModel.*FIELD = {};
                if constexpr (requires { field.Edit(); })
                    field.Edit();
            },
            [](ServerModel& ioModel, const char* inName, FieldList& f) { f(inName, ioModel.*FIELD); }};
}

constexpr AnswerKey KEYS[] = {
    {"error", [](ServerModel& ioModel, const Json& inValue) { FromJson(inValue, ioModel.error.emplace()); }},
    {"statics",
     [](ServerModel&, const Json& inValue) { ServerRequestManager::Instance().ParseStaticData(inValue); }},
#define ANSWER(Type, name) Key<&ServerModel::name>(#name),
#include "server/client/model/AnswerFields.inc"
#undef ANSWER
};
} // namespace

std::span<const AnswerKey> AnswerKey::All()
{
    return KEYS;
}

const AnswerKey* AnswerKey::Find(std::string_view inName)
{
    static const auto PLACES = [] {
        std::unordered_map<std::string_view, const AnswerKey*> places;
        for (const AnswerKey& key : KEYS)
            places[key.name] = &key;
        return places;
    }();
    const auto place = PLACES.find(inName);
    return place == PLACES.end() ? nullptr : place->second;
}
