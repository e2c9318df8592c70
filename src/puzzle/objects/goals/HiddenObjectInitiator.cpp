/*
 * Chooses the cells in which the hidden objects of a stage lie. Predefined ones are taken as they
 * are; for the others each type gets a list of allowed cells and a random search, largest sizes
 * first. When the search gets stuck it shrinks sizes or starts over, up to a fixed number of
 * failures. The types are handled one after another, and each sees the places already given away.
 */
#include "puzzle/objects/goals/HiddenObjectInitiator.h"
#include "base/Lists.h"
#include "base/Log.h"
#include "base/Text.h"
#include "foundation/helpers/RandomUtil.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/StageData.h"
#include <numeric>

namespace {
using Size = HiddenObjData::Size;
using Sizes = std::vector<Size>;
using Places = std::vector<HiddenObjInfo>;

/// After so many failures the largest creature shrinks to one cell; after twice as many the search ends.
constexpr int AUTO_SETTING_MAX_TRY_COUNT = 100;

int Area(Size inSize)
{
    return inSize.x * inSize.y;
}

bool IsSmall(Size inSize)
{
    return Area(inSize) == 2;
}

/// Only the two large ones have a smaller form.
Size SetSizeDown(Size inSize)
{
    // 4 by 2 becomes 2 by 1, so the area falls from 8 to 2. 1 by 8 has the same area but stays,
    // since halving its side of 1 would give 0.
    return Area(inSize) == 8 && std::min(inSize.x, inSize.y) == 2 ? Size{inSize.x / 2, inSize.y / 2} : inSize;
}

void SortSizeData(Sizes& ioSizes)
{
    std::ranges::stable_sort(ioSizes, std::greater(), Area);
}

int GetAllSize(const Sizes& inSizes)
{
    return std::transform_reduce(inSizes.begin(), inSizes.end(), 0, std::plus(), Area);
}

/// Shrinks the largest until so many cells could hold them all, and sorts them. False when that can't be.
bool ResizeData(Sizes& ioSizes, int inCellCount)
{
    // Sorts again after each shrinking, so the front is always the largest. With 4x2, 4x2 and 1x2
    // the sum is 18; for 12 cells one 4x2 becomes 2x1, and 8 + 2 + 2 just fits.
    for (SortSizeData(ioSizes); GetAllSize(ioSizes) > inCellCount; SortSizeData(ioSizes)) {
        const Size smaller = SetSizeDown(ioSizes.front());
        // The exchange returns the old size. Equal areas mean that the largest can't shrink, and
        // without this exit the loop would never end.
        if (Area(std::exchange(ioSizes.front(), smaller)) == Area(smaller)) {
            Log::Error("there are not enough place to put objects even if the objects are resized");
            return false;
        }
    }
    // False for an empty list as well, so the caller may use front() afterwards.
    return !ioSizes.empty();
}

/// The first cell of the place has been taken out of the free ones already.
bool CanPutAt(const HiddenObjInfo& inPlace, const std::vector<int>& inFree)
{
    // Keeps a place from wrapping into the next row. One that runs off the bottom fails below, as
    // its cells aren't among the free ones.
    return IndexUtil::IsSameRow(inPlace.Index, inPlace.Index + inPlace.Width - 1) &&
           std::ranges::all_of(inPlace.GetOccupiedIndice(), [&](int index) {
               return index == inPlace.Index || Lists::Has(inFree, index);
           });
}

/// Takes a place out of the free cells, which stay as they are when there is none.
std::optional<HiddenObjInfo> TakePlace(std::vector<int>& ioFree, int inType, Size inSize)
{
    std::optional<HiddenObjInfo> found;
    std::vector<int> rejected;
    // Takes each free cell out as it is tried, so none is tried twice and the loop ends. Rejected
    // ones can still be covered by a later place, but only as its first cell, and go back
    // afterwards.
    while (!found && !ioFree.empty()) {
        const HiddenObjInfo place = {RandomUtil::RemoveOneItemByRandom(ioFree), inType, inSize.x, inSize.y};
        if (CanPutAt(place, ioFree))
            found = place;
        else
            rejected.push_back(place.Index);
    }
    ioFree.insert(ioFree.end(), rejected.begin(), rejected.end());
    if (found)
        for (int index : found->GetOccupiedIndice())
            std::erase(ioFree, index);
    return found;
}

Places AddObjectsByAuto(const std::vector<int>& inCells, int inType, size_t inCount, Sizes inSizes)
{
    std::erase_if(inSizes, [](Size size) {
        return size.x < 1 || size.x > COLUMN_COUNT || size.y < 1 || size.y > ROW_COUNT;
    });
    // Fills up with the default size, so there are at least inCount sizes and left can't run empty
    // during the search.
    if (inSizes.size() < inCount)
        inSizes.resize(inCount, {HiddenObjData::DEFAULT_ROW_SIZE, HiddenObjData::DEFAULT_COL_SIZE});
    if (!ResizeData(inSizes, int(inCells.size())))
        return {};

    std::vector<int> free = inCells;
    Sizes left = inSizes;
    Places planned, best;
    // Both kinds of failure below raise tries, so the loop ends after 201 of them at the latest,
    // even when a size can't shrink.
    for (int tries = 0; planned.size() < inCount && tries <= 2 * AUTO_SETTING_MAX_TRY_COUNT;) {
        if (const auto place = TakePlace(free, inType, left.front())) {
            planned.push_back(*place);
            left.erase(left.begin());
            // Kept across restarts, so that a search that never places them all still returns its
            // fullest attempt.
            if (planned.size() > best.size())
                best = planned;
        } else if (++tries; IsSmall(left.front())) {
            Log::Info("try again after cutting 1-level down the biggest data in original list");
            // The list is sorted, so a small front means that nothing left can shrink. The search
            // starts over with all cells and a changed size list.
            inSizes.front() = tries > AUTO_SETTING_MAX_TRY_COUNT ? Size{1, 1} : SetSizeDown(inSizes.front());
            free = inCells;
            left = inSizes;
            planned.clear();
        } else {
            Log::Info("no indice to put hidden objects. size down one data");
            // Shrinks only in this attempt; inSizes keeps the full size for a restart.
            left.front() = SetSizeDown(left.front());
            SortSizeData(left);
        }
    }
    if (best.size() < inCount)
        Log::Error(Text::Format("The ice has room for {0} of {1} creatures", best.size(), inCount));
    return best;
}

std::vector<int> GetEnableIndiceByAutoSetting(const StageData& inLevel, int inType, const Places& inTaken)
{
    const std::vector<int>& forbidden = inLevel.HiddenObjData.GetIndiceNotToPut(inType);
    std::vector<int> cells;
    for (int index = 0; index < CELL_COUNT; ++index)
        if (!Lists::Has(forbidden, index) &&
            EBoardTileTypeUtil::IsHiddenObjectLocatable(inLevel.GetBoardDataAt(index)))
            cells.push_back(index);
    // Places of other types are taken out here, so objects chosen by the search don't lie over
    // them.
    for (const HiddenObjInfo& place : inTaken)
        for (int index : place.GetOccupiedIndice())
            std::erase(cells, index);
    return cells;
}
} // namespace

std::vector<HiddenObjInfo> HiddenObjectInitiator::InitHiddenObjects(const StageData& inLevel)
{
    const HiddenObjData& data = inLevel.HiddenObjData;
    Places places;
    const auto add = [&](const Places& inMore) { places.insert(places.end(), inMore.begin(), inMore.end()); };
    for (const auto& [type, predefined] : data.GetPredefinedObjects())
        add(predefined);
    // Comes after the predefined ones, which must be in places before free cells are listed. The
    // count is clamped before it becomes a size_t, where -1 would turn into a huge number.
    for (const auto& [type, count] : data.CountData())
        add(AddObjectsByAuto(GetEnableIndiceByAutoSetting(inLevel, type, places), type,
                             std::clamp(count, 0, CELL_COUNT), data.GetAutoObjectSize(type)));
    return places;
}
