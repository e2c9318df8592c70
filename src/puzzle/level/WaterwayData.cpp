/*
 * Compares and changes the cell lists of gullies and waterways. In a waterway Way and FloatingWay
 * run in parallel: the same position in both means the same cell. Setting a way refills
 * FloatingWay and also writes to the current level, which is shared through StageDataManager,
 * whichever level the waterway belongs to.
 */
#include "puzzle/level/WaterwayData.h"
#include "base/Lists.h"
#include "foundation/helpers/StringHelper.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/level/StageData.h"

bool GullyData::HasDuplicateItem(const std::vector<int>& inIndice) const
{
    // One common cell is enough: {3, 4} against {4, 5} gives true.
    return std::ranges::any_of(inIndice, [this](int index) { return Lists::Has(Indice, index); });
}

bool GullyData::IsSameIndice(const std::vector<int>& inIndice) const
{
    // With equal lengths a search in one direction is enough, provided that neither list repeats a
    // cell.
    return inIndice.size() == Indice.size() &&
           std::ranges::all_of(inIndice, [this](int index) { return Lists::Has(Indice, index); });
}

WaterwayData::WaterwayData() : Id(StageDataManager::It().StageData.GetWaterwaySetCount()) {}

void WaterwayData::AddData(std::vector<int> inWay, bool isCircular)
{
    SetWay(std::move(inWay));
    IsCircularWay = isCircular;
}

void WaterwayData::SetWay(std::vector<int> inWay)
{
    // Way has to be in place first, as the defaults take their number and their cells from it.
    Way = std::move(inWay);
    SetDefaultFloatingObjects();
}

void WaterwayData::Clear()
{
    if (GameConfig::INGAME_MAP_EDITOR)
        return;
    Way.clear();
    FloatingWay.clear();
}

std::string WaterwayData::ToStringWay() const
{
    return StringHelper::ListToString(Way, ",");
}

void WaterwayData::SetDefaultFloatingObjects()
{
    FloatingWay.assign(Way.size(), EFloatingObjectType::WATER_LEAF);
    for (const int index : Way)
        StageDataManager::It().StageData.SetFloatingObjectAt(index, EFloatingObjectType::WATER_LEAF);
}

void WaterwayData::SetFloatingObjectTypeAt(int inIndex, int inType)
{
    // On the way 12, 13, 24 the index 24 is found at position 2, so FloatingWay[2] changes. An
    // index off the way changes nothing, and the level's own floating objects stay as they are.
    const auto found = std::ranges::find(Way, inIndex);
    if (found != Way.end())
        FloatingWay[found - Way.begin()] = inType;
}

const std::vector<int>& WaterwayData::Reverse()
{
    std::ranges::reverse(Way);
    return Way;
}

bool WaterwayData::IsWaterwayIndex(int inIndex) const
{
    return Lists::Has(Way, inIndex);
}

WaterwayData::Directions WaterwayData::GetCenterDirectionAt(int inIndex) const
{
    Directions directions{EDirection::NONE, EDirection::NONE};
    const auto found = std::ranges::find(Way, inIndex);
    if (found == Way.end())
        return directions;
    // On the way 12, 13, 24 the cell 12 has no way in and 24 no way out. If the way is circular,
    // 12 is entered from 24 and 24 leaves towards 12.
    if (found != Way.begin() || IsCircularWay)
        directions.in =
            EDirectionUtil::GetDirectionAToB(found == Way.begin() ? Way.back() : found[-1], inIndex);
    if (found != Way.end() - 1 || IsCircularWay)
        directions.out =
            EDirectionUtil::GetDirectionAToB(inIndex, found == Way.end() - 1 ? Way.front() : found[1]);
    return directions;
}
