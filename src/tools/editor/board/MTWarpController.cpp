/*
 * Places the ends of warps on the borders between ground and no ground, and pairs an entrance with
 * an exit through a shared id. The list of ends holds lone ones too, while the level record gets a
 * warp only once both ends exist. Ends are identified by their two positions, since several that
 * lost their partners share one id. Changes therefore go through three places: the list, the mark
 * on a cell and the record, which must be cleared while the old end is still known.
 */
#include "tools/editor/board/MTWarpController.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/StageData.h"
#include "tools/editor/Editor.h"
#include "tools/editor/MTLogManager.h"
#include "tools/editor/panels/MTObjectSettingLayer.h"

using namespace ETriggerType;
using IndexUtil::GetIndexByDirectionIncludingPlant;

namespace {
bool HasTile(int inIndex)
{
    return Editor::Level().GetBoardDataAt(inIndex) != 0;
}

int OtherKind(int inType)
{
    return inType == WARP_IN ? WARP_OUT : WARP_IN;
}

bool IsAt(const MTWarpInfo& inEnd, int a, int b)
{
    return std::minmax(inEnd.lhsIndex, inEnd.rhsIndex) == std::minmax(a, b);
}

/// From one position to its neighbour; one of them may lie outside the board.
int DirectionBetween(int a, int b)
{
    // Neighbours are looked up from whichever position is on the board, and the answer is turned
    // round if that is the second. For a position above the board and the cell below it, the cell
    // finds it at the top, so the result is bottom. Positions that are not neighbours give NONE.
    for (const int side : {EDirection::TOP, EDirection::RIGHT, EDirection::BOTTOM, EDirection::LEFT})
        if (IsCell(a) ? GetIndexByDirectionIncludingPlant(a, side) == b
                      : IsCell(b) && GetIndexByDirectionIncludingPlant(b, side) == a)
            return IsCell(a) ? side : EDirectionUtil::GetOppositeDirection(side);
    return EDirection::NONE;
}
} // namespace

// ---- Placing

void MTWarpController::SetWarpAt(int inIndex, int inType, int inDirection)
{
    int a = inIndex, b = GetIndexByDirectionIncludingPlant(inIndex, inDirection);
    const MTWarpInfo there = GetWarpInfoByIndex(a, b);
    // An end can always be taken away, also when the ground beside it has changed.
    if (inType == EMPTY && there.type != EMPTY) {
        Disconnect(there);
        // Ends without a partner all share the dirty id, so removal by id could take a different
        // one.
        return there.id == MTWarp::DIRTY_ID ? Remove(there) : RemoveWarps(there.id);
    }
    // Exactly one of the two positions must have ground.
    if (HasTile(a) == HasTile(b))
        return MTLogManager::It().LogError("Warp's only set between empty-tile and not empty-tile");
    if (inType == EMPTY)
        return Editor::Level().FacilityData.Edit().RemoveWarpData(a, GetDirection(a, b, inType));
    // An end that is already here stays as it is, whatever kind was asked for.
    if (there.type != EMPTY)
        return;
    // Puts the pair in the order in which blocks pass. With ground at 12 and none at 13, an
    // entrance stays 12 to 13, and an exit becomes 13 to 12.
    if (HasTile(b) == (inType == WARP_IN))
        std::swap(a, b);
    // Ids are counted for each kind apart, which makes pairs by themselves: with entrances 0 and 1
    // and exit 0, the next exit gets 1 and is connected at once.
    const int id = GenerateWarpID(inType);
    Add({id, a, b, inType});
    ConnectWarpById(id);
}

void MTWarpController::SetWarpAt(int inId, const WarpData& inWarp)
{
    const auto add = [&](int inIndex, int inSide, int inType) {
        const int direction = EDirection4Util::ConvertEDirection4ToEDirection(inSide);
        Add({inId, inIndex, GetIndexByDirectionIncludingPlant(inIndex, direction), inType});
    };
    // Only the list and the marks are filled here; the record already has this warp.
    add(inWarp.SrcIndex, inWarp.SrcDirection, WARP_IN);
    add(inWarp.DstIndex, inWarp.DstDirection, WARP_OUT);
}

bool MTWarpController::HasWarp(int inIndex, int inDirection) const
{
    return CheckWarpAlreadyHad(inIndex, GetIndexByDirectionIncludingPlant(inIndex, inDirection));
}

void MTWarpController::Add(const MTWarpInfo& inEnd)
{
    _warps.push_back(inEnd);
    // The id is in place already; this call is what draws the mark.
    Renumber(inEnd, inEnd.id);
}

void MTWarpController::Remove(const MTWarpInfo& inEnd)
{
    if (const auto [cell, side] = MarkerOf(inEnd); cell)
        cell->RemoveWarpAt(side);
    std::erase_if(_warps, [&](const MTWarpInfo& each) { return IsAt(each, inEnd.lhsIndex, inEnd.rhsIndex); });
}

void MTWarpController::RemoveWarps(int inId)
{
    // A partner that is not found comes back with both indices -1 and matches no entry.
    Remove(GetWarpInfoById(inId, WARP_IN));
    Remove(GetWarpInfoById(inId, WARP_OUT));
}

std::pair<Ref<MTTriggerCell>, int> MTWarpController::MarkerOf(const MTWarpInfo& inEnd) const
{
    // The mark sits on the first position, or on the second if the first is outside the board. An
    // exit from above into cell 3 shows at the top of cell 3.
    const bool isOnFirst = IsCell(inEnd.lhsIndex);
    const int cell = isOnFirst ? inEnd.lhsIndex : inEnd.rhsIndex;
    return {IsCell(cell) ? _cells[cell] : nullptr,
            DirectionBetween(cell, isOnFirst ? inEnd.rhsIndex : inEnd.lhsIndex)};
}

void MTWarpController::NameLoneEnds() const
{
    // Dirty ends count as lone even when an entrance and an exit both have that id. The cell named
    // is the one on the ground side.
    for (const MTWarpInfo& end : _warps)
        if (end.id == MTWarp::DIRTY_ID || GetWarpInfoById(end.id, OtherKind(end.type)).type == EMPTY)
            MTLogManager::It().LogError(Text::Format("Bad level: the warp at cell {0} lacks its {1}",
                                                     end.type == WARP_IN ? end.lhsIndex : end.rhsIndex,
                                                     end.type == WARP_IN ? "exit" : "entrance"));
}

// ---- Ids

int MTWarpController::GenerateWarpID(int inType) const
{
    int id = 0;
    // Gaps are filled: with 0 and 2 taken, the result is 1.
    while (GetWarpInfoById(id, inType).type != EMPTY)
        ++id;
    return id;
}

void MTWarpController::Modify(int a, int b)
{
    const MTWarpInfo end = GetWarpInfoByIndex(a, b);
    Editor::Panels().ModifyWarpInfo(end.id, end.lhsIndex, end.rhsIndex, end.type,
                                    {this, &MTWarpController::OnWarpInfoModified});
}

// The end knows its id better than the panel does: another one may have been placed there meanwhile.
void MTWarpController::OnWarpInfoModified(int a, int b, int /*inOldId*/, int inNewId)
{
    const MTWarpInfo end = GetWarpInfoByIndex(a, b);
    if (end.type == EMPTY)
        return;
    // Example: entrances 0 and 1, exits 0 and 1, and entrance 0 is to become 1. Exit 0 turns
    // dirty, both entrances lose their records, the old entrance 1 turns dirty, and the changed
    // end takes id 1 and is connected with exit 1.
    UpdateWarpId(OtherKind(end.type), end.id, MTWarp::DIRTY_ID);
    Disconnect(end);
    Disconnect(GetWarpInfoById(inNewId, end.type));
    // Must come before the changed end takes the id, or the search could find that end instead of
    // the former owner.
    UpdateWarpId(end.type, inNewId, MTWarp::DIRTY_ID);
    Renumber(end, inNewId);
    // A dirty entrance and a dirty exit share an id but are no pair.
    if (inNewId != MTWarp::DIRTY_ID)
        ConnectWarpById(inNewId);
}

void MTWarpController::Renumber(const MTWarpInfo& inEnd, int inId)
{
    // Found by position, because an id may belong to several dirty ends.
    for (MTWarpInfo& each : _warps)
        if (IsAt(each, inEnd.lhsIndex, inEnd.rhsIndex))
            each.id = inId;
    if (const auto [cell, side] = MarkerOf(inEnd); cell)
        cell->SetWarpAt(inEnd.type, side, inId);
}

MTWarpInfo MTWarpController::GetWarpInfoByIndex(int a, int b) const
{
    const auto found = std::ranges::find_if(_warps, [=](const MTWarpInfo& each) { return IsAt(each, a, b); });
    return found == _warps.end() ? MTWarpInfo() : *found;
}

MTWarpInfo MTWarpController::GetWarpInfoById(int inId, int inType) const
{
    const auto found = std::ranges::find_if(
        _warps, [=](const MTWarpInfo& each) { return each.id == inId && each.type == inType; });
    return found == _warps.end() ? MTWarpInfo() : *found;
}

Ref<MTTriggerCell> MTWarpController::GetTriggerCellByWarpId(int inId, int inType) const
{
    const auto found =
        std::ranges::find_if(_cells, [=](const auto& cell) { return cell->HasWarpById(inId, inType); });
    return found == _cells.end() ? nullptr : *found;
}

// ---- The level's records

void MTWarpController::ConnectWarpById(int inId)
{
    const MTWarpInfo in = GetWarpInfoById(inId, WARP_IN), out = GetWarpInfoById(inId, WARP_OUT);
    // The usual case for the first end of a pair: nothing is recorded until the second is placed.
    if (in.type == EMPTY || out.type == EMPTY)
        return;
    Editor::Level().FacilityData.Edit().AddWarpData(
        {.SrcIndex = GetSrcIndex(in.lhsIndex, in.rhsIndex, WARP_IN),
         .DstIndex = GetSrcIndex(out.lhsIndex, out.rhsIndex, WARP_OUT),
         .SrcDirection = GetDirection(in.lhsIndex, in.rhsIndex, WARP_IN),
         .DstDirection = GetDirection(out.lhsIndex, out.rhsIndex, WARP_OUT)});
}

// The ground may have changed since the record was made, so `GetSrcIndex` could name another cell: back then
// the warp began at the end's first index.
void MTWarpController::Disconnect(const MTWarpInfo& inEnd)
{
    if (inEnd.type != EMPTY)
        Editor::Level().FacilityData.Edit().RemoveWarpData(
            inEnd.lhsIndex, GetDirection(inEnd.lhsIndex, inEnd.rhsIndex, inEnd.type));
}

int MTWarpController::GetSrcIndex(int a, int b, int inType)
{
    // An entrance is named by its position with ground, an exit by the one without. With ground at
    // 12 only, the pair 12 and 13 gives 12 for an entrance and 13 for an exit, in either order.
    return HasTile(inType == WARP_IN ? b : a) ? b : a;
}

int MTWarpController::GetDirection(int a, int b, int /*inType*/)
{
    // Here the order counts: the direction leads from the first position to the second.
    return EDirection4Util::ConvertEDirectionToEDirection4(DirectionBetween(a, b));
}
