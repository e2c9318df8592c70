/*
 * Chooses among several versions of a data file or asset bundle by one shared search, which walks
 * the whole table and returns a pointer into it. The results are valid only as long as that table
 * is.
 */
#include "server/data/rows/Systems.h"
#include "base/Lists.h"
#include "foundation/helpers/MRVCommon.h"

using namespace ServerStatics;

namespace {
/// Of the rows that fit the one of the lowest version, and of those the first.
template <class Row, class F> const Row* Lowest(const OrderedMap<int, Row>& inTable, F inFits)
{
    const Row* lowest = nullptr;
    float lowestVersion = 0;
    for (const auto& [key, row] : inTable) {
        const float version = MRVCommon::ChangeVersionToFloat(row.version);
        // `lowestVersion` means nothing until a row is held, so `lowest` is tested first. Of
        // versions 1.2, 1.1 and 1.1 the second row stays, as an equal one doesn't replace it.
        if (inFits(row) && (!lowest || version < lowestVersion)) {
            lowest = &row;
            lowestVersion = version;
        }
    }
    return lowest;
}
} // namespace

const DataUrl* DataUrlExtension::Get(const OrderedMap<int, DataUrl>& inTable, std::string_view inGroup)
{
    return Lowest(inTable, [&](auto& inRow) { return inRow.group == inGroup; });
}

std::string DataUrlExtension::GetFullPath(const DataUrl& inRow)
{
    return MRVCommon::CachePath(inRow.url);
}

const AssetbundleUrl* AssetbundleUrlExtension::Get(const Table& inTable, std::string_view inId)
{
    return Lowest(inTable, [&](auto& inRow) { return inRow.id == inId && inRow.CheckEnabled(); });
}

std::vector<const AssetbundleUrl*> AssetbundleUrlExtension::GetList(const Table& inTable)
{
    std::vector<const AssetbundleUrl*> list;
    // Each version of a bundle leads to the same chosen row, which is added once; a bundle with no
    // enabled row is left out.
    for (const auto& [index, row] : inTable)
        if (const AssetbundleUrl* chosen = Get(inTable, row.id))
            Lists::AddOnce(list, chosen);
    return list;
}
