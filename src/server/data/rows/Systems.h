#pragma once
#include "foundation/helpers/ExtensionMethod.h"
#include "server/data/rows/StaticRow.h"

namespace ServerStatics {
/// A setting of the whole game; `Services.SystemValue` gives it by its key.
struct Systems : ServerRecord {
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
    static constexpr const char *TILED = "tiled", *SOUND = "sound", *MISSION = "mission", *WORLD = "world",
                                *LUA_SCRIPT = "lua";

    int id = 0;
    std::string group, url;

    /// The row of the lowest version; nullptr when there is none.
    static const DataUrl* Get(std::string_view inGroup);
    /// The file on the device; another address has another one.
    std::string GetFullPath() const;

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

    /// The row of the lowest version; nullptr when there is none.
    static const AssetbundleUrl* Get(std::string_view inId);
    /// That row of every bundle.
    static std::vector<const AssetbundleUrl*> GetList();

    void Fields(FieldList& f) override
    {
        f("index", index)("id", id)("path", path);
        ListVersion(f);
    }
};
} // namespace ServerStatics
