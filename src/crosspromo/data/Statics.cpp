/*
 * Fills the promotion tables from JSON and keeps a binary copy of that JSON in the cache folder.
 * Parse serves both the tables that a caller hands in and the copy that GetLocalSavedVersions
 * reads back before it lists the versions held.
 */
#include "crosspromo/data/Statics.h"
#include "engine/files/Disk.h"

namespace CrossPromotion {
namespace {
std::string CacheFile()
{
    return Disk::CacheFolder() + "/XPromoStatic";
}

template <auto TABLE> void Fill(Statics& outStatics, const Json& inRows)
{
    // Chosen at compile time: a member with a Fill of its own uses it, and the plain vectors go
    // through FromJson.
    if constexpr (requires { (outStatics.*TABLE).Fill(inRows); })
        (outStatics.*TABLE).Fill(inRows);
    else
        FromJson(inRows, outStatics.*TABLE);
}

constexpr std::pair<std::string_view, void (*)(Statics&, const Json&)> TABLES[] = {
    {"system", Fill<&Statics::systems>},
    {"app_weight", Fill<&Statics::app_weights>},
    {"app", Fill<&Statics::app>},
    {"xpromo", Fill<&Statics::xpromo>},
    {"app_frequency", Fill<&Statics::app_frequency>},
    {"banner", Fill<&Statics::banner>},
    {"ui_text", Fill<&Statics::ui_text>},
    {"error_msgs", Fill<&Statics::error_msgs>},
    {"special_offer", Fill<&Statics::special_offer>},
    {"xpromo_order", Fill<&Statics::xpromo_order>},
};
} // namespace

void Statics::Parse(const Json& inTables, bool inIsSave)
{
    if (!inTables.IsObject())
        return;
    // A version is noted even for a table that has no rows or isn't listed in TABLES.
    for (const auto& [name, table] : inTables.Members())
        if (table.IsObject())
            versions[name] = table["version"].Int();
    for (const auto& [name, fill] : TABLES)
        if (const Json& rows = inTables[name]["data"]; !rows.Items().empty())
            fill(*this, rows);
    if (inIsSave)
        SaveToLocal(inTables);
}

void Statics::SaveToLocal(const Json& inTables)
{
    Disk::Write(CacheFile(), inTables.ToBinary());
}

Json Statics::LoadFromLocal()
{
    const auto bytes = Disk::Read(CacheFile());
    const Json tables = bytes ? Json::FromBinary(*bytes, CacheFile()) : Json();
    return tables.IsObject() ? tables : Json();
}

std::optional<std::string> Statics::GetLocalSavedVersions()
{
    const Json tables = LoadFromLocal();
    // With no readable copy the answer is this fixed text, and the tables in memory stay as they
    // are.
    if (tables.IsNothing())
        return R"({"0":0})";
    // Not saved again, as the disk already holds just this.
    Parse(tables, false);
    std::vector<std::string> entries;
    for (const auto& [name, version] : versions)
        entries.push_back(Text::Format("\"{0}\":{1}", name, version));
    // Nothing is returned when there is a copy but still no version is known.
    return entries.empty() ? std::nullopt : std::optional("{" + Text::Join(entries, ",") + "}");
}
} // namespace CrossPromotion
