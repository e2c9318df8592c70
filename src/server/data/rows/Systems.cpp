#include "server/data/rows/Systems.h"
#include "base/Lists.h"
#include "foundation/helpers/MRVCommon.h"
#include "server/data/statics/Statics.h"

using namespace ServerStatics;

namespace {
/// Of the rows that fit the one of the lowest version, and of those the first.
template <class Table, class F> auto Lowest(const Table& inTable, F inFits)
{
    const typename Table::Row* lowest = nullptr;
    float lowestVersion = 0;
    for (const auto& [key, row] : inTable) {
        const float version = MRVCommon::ChangeVersionToFloat(row.version);
        if (inFits(row) && (!lowest || version < lowestVersion)) {
            lowest = &row;
            lowestVersion = version;
        }
    }
    return lowest;
}
} // namespace

const DataUrl* DataUrl::Get(std::string_view inGroup)
{
    return Lowest(Statics::Instance().data_url, [&](auto& inRow) { return inRow.group == inGroup; });
}

std::string DataUrl::GetFullPath() const
{
    return MRVCommon::CachePath(url);
}

const AssetbundleUrl* AssetbundleUrl::Get(std::string_view inId)
{
    return Lowest(Statics::Instance().assetbundle_url,
                  [&](auto& inRow) { return inRow.id == inId && inRow.CheckEnabled(); });
}

std::vector<const AssetbundleUrl*> AssetbundleUrl::GetList()
{
    std::vector<const AssetbundleUrl*> list;
    for (const auto& [index, row] : Statics::Instance().assetbundle_url)
        if (const AssetbundleUrl* chosen = Get(row.id))
            Lists::AddOnce(list, chosen);
    return list;
}
