#pragma once
#include "foundation/helpers/ExtensionMethod.h"
#include "server/data/rows/StaticRow.h"

namespace ServerStatics {
/// A setting of the whole game; `Services.SystemValue` gives it by its key.
struct Systems : StaticRow {
    std::string key, value;

    /// 0 for what is no such number.
    int intValue() const { return ExtensionMethod::IntValue(value); }
    float floatValue() const { return ExtensionMethod::FloatValue(value); }
    double doubleValue() const { return ExtensionMethod::DoubleValue(value); }
    int64_t longValue() const { return ExtensionMethod::LongValue(value); }

    void Fields(FieldList& f) override { f("key", key)("value", value); }
};

/// Where a file with data of the game lies: one for each group, of which there may be several versions.
struct DataUrl : DeployedRow {
    int id = 0;
    std::string group, url;

    void Fields(FieldList& f) override
    {
        f("id", id)("group", group)("url", url);
        ListVersion(f);
    }
};

/// Where an asset bundle lies, below the content server's folder of bundles.
struct AssetbundleUrl : VersionedRow {
    int index = 0;
    /// Several versions of a bundle share it.
    std::string id;
    std::string path;

    void Fields(FieldList& f) override
    {
        f("index", index)("id", id)("path", path);
        ListVersion(f);
    }
};
} // namespace ServerStatics

/// `DataUrlExtension::Get(Statics::Instance().data_url, DataUrlExtension::TILED)`
namespace DataUrlExtension {
constexpr const char *TILED = "tiled", *SOUND = "sound", *MISSION = "mission", *WORLD = "world",
                     *LUA_SCRIPT = "lua";

/// The group's row of the lowest version; nullptr when there is none.
const ServerStatics::DataUrl* Get(const OrderedMap<int, ServerStatics::DataUrl>& inTable,
                                  std::string_view inGroup);
/// The file on the device; another address has another one.
std::string GetFullPath(const ServerStatics::DataUrl& inRow);
} // namespace DataUrlExtension

namespace AssetbundleUrlExtension {
using Table = OrderedMap<int, ServerStatics::AssetbundleUrl>;
/// The bundle's enabled row of the lowest version; nullptr when there is none.
const ServerStatics::AssetbundleUrl* Get(const Table& inTable, std::string_view inId);
/// That row of every bundle.
std::vector<const ServerStatics::AssetbundleUrl*> GetList(const Table& inTable);
} // namespace AssetbundleUrlExtension
