#pragma once
#include "foundation/settings/PackageSettings.h"

/// Which groups of data a build has on the device: "LocalDataConfig" in the package, if it is there.
struct LocalDataConfig {
    static constexpr const char* FILE_NAME = "LocalDataConfig";
    static const LocalDataConfig& Instance()
    {
        static const auto instance = ReadSettings<LocalDataConfig>(FILE_NAME);
        return instance;
    }

    struct Data {
        std::string group, LocalDataPath;
        bool Enabled = false;

        void Fields(FieldList& f) { f("group", group)("LocalDataPath", LocalDataPath)("Enabled", Enabled); }
    };
    std::vector<Data> LocalDataList;
    bool DownLoadAssetBundleFromCDN = false;

    void Fields(FieldList& f)
    {
        f("LocalDataList", LocalDataList)("DownLoadAssetBundleFromCDN", DownLoadAssetBundleFromCDN);
    }
};
