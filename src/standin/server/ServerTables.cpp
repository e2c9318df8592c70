#include "standin/server/ServerTables.h"
#include "base/Text.h"
#include "engine/files/Package.h"
#include "engine/network/HttpRequest.h"
#include "foundation/helpers/TimeUtil.h"
#include "storage/CRC32.h"

ServerTables::ServerTables(std::string_view inAddress) : _address(inAddress)
{
    Renew(DateTime::UtcNow().UnixMilliseconds());
    CheckSize();
}

// A game that can't read its tables only tells the player that there is no server. They may take half of an
// answer: the other half is for the player's own records.
void ServerTables::CheckSize() const
{
    double whole = 0, largest = 0;
    std::string_view name;
    for (const auto& [table, content] : _tables.Members()) {
        const double part = 2 * std::max(double(content.ToText().size()) / double(HttpRequest::LONGEST),
                                         double(content.Memory()) / double(Json::MOST_MEMORY));
        whole += part;
        if (part > largest) {
            largest = part;
            name = table;
        }
    }
    if (whole > 1)
        throw std::length_error(
            Text::Format("The tables take {0} % of what the game can read; the largest is \"{1}\"",
                         int(std::ceil(whole * 100)), name));
}

void ServerTables::Replace(const std::string& inTable, const std::string& inRows)
{
    _replaced.Set("tables/" + inTable, inRows);
    _monday = "";
}

void ServerTables::Renew(double inNow)
{
    // The first day of the year 1 was a Monday.
    const DateTime now = DateTime::FromUnixMilliseconds(inNow) + TimeUtil::TIME_ZONE_OFFSET;
    const DateTime monday = now - now.SinceYearOne() % (7 * 24h);
    if (std::exchange(_monday, monday.ToText()) == monday.ToText())
        return;
    static constexpr std::string_view FOLDER = "tables/";
    static constexpr std::pair<const char*, TimeSpan> MOMENTS[] = {{"{monday}", 0h},
                                                                   {"{sunday}", 7 * 24h - 1s},
                                                                   {"{next monday}", 7 * 24h},
                                                                   {"{next sunday}", 14 * 24h - 1s}};
    for (const std::string& path : Package::List("tables", ".json")) {
        std::string text = _replaced.Has(path) ? _replaced[path].Text() : *Package::Read(path, ".json");
        text = Text::Replace(text, "{server}", _address);
        for (const auto& [name, since] : MOMENTS)
            text = Text::Replace(text, name, (monday + since).ToText());
        // Positive: 0 is the version of who has no tables yet.
        const int version = int(CRC32::Encrypt(std::as_bytes(std::span(text))) >> 1) | 1;
        _tables.At(path.substr(FOLDER.size()))
            .Set("version", version)
            .Set("data", Json::Parse(text, path, INT64_MAX));
    }
}

Json ServerTables::ChangedSince(const Json& inVersions, std::string_view inLanguage) const
{
    Json changed = Json::Object();
    for (Json::Member table : _tables.Members()) {
        // Games look under "ko" for the texts of most languages, English among them. All versions but these
        // are odd.
        if (table.key == "locale" && inLanguage != "Korean") {
            table.value.Set("version", table.value["version"].Int() - 1);
            table.value.At("data").Set("ko", table.value["data"]["en"]);
        }
        if (inVersions[table.key].Text() != table.value["version"].Text())
            changed.Set(table.key, std::move(table.value));
    }
    // What was taken away since would stay in the game's copy. Version 0 says that it has heard of that. An
    // empty list would leave the game its rows until the next start: the one in this is none.
    for (const auto& [name, version] : inVersions.Members())
        if (!_tables.Has(name) && version.Text() != "0")
            changed.Set(name, Json().Set("version", 0).Set("data", Json::Array().Add("")));
    return changed;
}

const Json& ServerTables::Row(std::string_view inTable, std::string_view inId) const
{
    return Find(inTable, "id", inId);
}

double ServerTables::Setting(std::string_view inKey) const
{
    return Find("systems", "key", inKey)["value"].Double();
}

const Json& ServerTables::Find(std::string_view inTable, const char* inColumn, std::string_view inValue) const
{
    static const Json NONE;
    for (const Json& row : Rows(inTable).Items())
        if (row[inColumn].Text() == inValue)
            return row;
    return NONE;
}

std::vector<const Json*> ServerTables::FindAll(std::string_view inTable, const char* inColumn,
                                               std::string_view inValue) const
{
    std::vector<const Json*> rows;
    for (const Json& row : Rows(inTable).Items())
        if (row[inColumn].Text() == inValue)
            rows.push_back(&row);
    return rows;
}
