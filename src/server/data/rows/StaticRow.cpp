/*
 * Turns rows into JSON through their own field lists, and decides whether a row applies to this
 * store, version and build.
 */
#include "server/data/rows/StaticRow.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/settings/MrvBuildSettings.h"

using namespace ServerStatics;

Json StaticRow::EncodeAsJson() const
{
    Json row = Json::Object();
    // `ForEachField` wants a mutable row; the cast is sound as long as the callback only reads the
    // fields.
    ForEachField(*const_cast<StaticRow*>(this),
                 [&](const char* inName, const FieldType& inType, void* inField) {
                     row.Set(inName, inType.write(inField));
                 });
    return row;
}

bool ServerStatics::HasWord(std::string_view inList, std::string_view inWord)
{
    // Whole words count, in the same case: "google, onestore" has "onestore" but not "one".
    return std::ranges::count(Text::Split(Text::Replace(inList, " ", ""), ','), inWord) > 0;
}

bool VersionedRow::CheckEnabled() const
{
    // A row without a version is enabled only with `chk` 1.
    return chk == (version.empty() ? 1 : MRVCommon::CompareVersion(version)) &&
           HasWord(market, MRVCommon::currentMarketId());
}

bool DeployedRow::CheckEnabled() const
{
    return VersionedRow::CheckEnabled() && HasWord(deploy, MrvBuildSettings::REFINED_DEPLOY_LEVEL());
}
