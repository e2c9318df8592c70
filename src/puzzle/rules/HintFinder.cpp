#include "puzzle/rules/HintFinder.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/LiveBoard.h"

namespace {
constexpr int SIDES[] = {EDirection::TOP, EDirection::RIGHT, EDirection::BOTTOM, EDirection::LEFT};

bool CanMove(int inIndex, int inNeighbour)
{
    return BoardTileManager::It().IsBlockPlaceablePosition(inNeighbour) &&
           LiveBoard::It().CanMoveBetween(inIndex, inNeighbour);
}

bool HasPartnerForRainbow(const TypeMap& inTypes, int inIndex)
{
    return std::ranges::any_of(SIDES, [&](int side) {
        const int neighbour = IndexUtil::GetIndexByDirection(inIndex, side);
        return neighbour >= 0 && EBlockTypeUtil::IsMatchableWithRainbow(inTypes[neighbour]) &&
               LiveBoard::It().CanMoveBetween(inIndex, neighbour);
    });
}
} // namespace

void HintInfo::SetInfo(int inTargetIndex, int inIndexToSwap, const std::vector<int>& inMatchIndice)
{
    TargetIndex = inTargetIndex;
    IndexToSwap = inIndexToSwap;
    for (int index : inMatchIndice)
        SetMatchIndex(index);
}

void HintInfo::SetMatchIndex(int inIndex)
{
    if (inIndex != IndexToSwap)
        MatchIndice.push_back(inIndex);
}

void HintInfo::SetSpecialBlockInfo(int inIndex)
{
    TargetIndex = inIndex;
    IsSpecialBlock = true;
}

// ---- The search

bool HintFinder::FindHintBlocks(TypeMap inTypes)
{
    _hintInfo = {};
    int count = 0;
    // Both blocks of a swap may match; it counts once, from the cell that came first.
    std::array<CellSet, CELL_COUNT> found;
    for (int index = 0; index < CELL_COUNT; ++index) {
        // Only a colour can match where it is moved to.
        if (!EBlockTypeUtil::IsMatchableType(inTypes[index]))
            continue;
        for (int side : SIDES) {
            const int neighbour = IndexUtil::GetIndexByDirection(index, side);
            if (neighbour < 0 || found[neighbour][index])
                continue;
            // Few swaps match, so the board is asked last whether they can be made.
            const auto match = TrySwap(inTypes, index, neighbour);
            if (!match || !CanMove(index, neighbour))
                continue;
            found[index].set(neighbour);
            if (count++ == 0 || match->Type > _hintInfo.BlockRemovalType) {
                _hintInfo = {.BlockRemovalType = match->Type};
                _hintInfo.SetInfo(index, neighbour, match->Indice);
            }
        }
    }
    if (count == 0)
        return SetSpecialBlockAsLastResort(inTypes);
    _isUniqueHint = count == 1;
    return true;
}

std::optional<BlockRemovalInfo> HintFinder::TrySwap(TypeMap& ioTypes, int inIndex, int inNeighbour)
{
    int& type = ioTypes[inIndex];
    int& other = ioTypes[inNeighbour];
    if (other == EBlockType::NOT_DEFINED || other == type || !EBlockTypeUtil::IsSwappableType(other))
        return std::nullopt;
    std::swap(type, other);
    _matchFinder.ClearMatchedIndice();
    auto match = _matchFinder.Find(inNeighbour, &ioTypes);
    std::swap(type, other);
    return match;
}

bool HintFinder::SetSpecialBlockAsLastResort(const TypeMap& inTypes)
{
    for (int index = 0; index < CELL_COUNT; ++index) {
        if (!EBlockTypeUtil::IsSpecialBlock(inTypes[index]) || LiveBoard::It().HasPretzelAt(index) ||
            (inTypes[index] == EBlockType::SPECIAL_RAINBOW && !HasPartnerForRainbow(inTypes, index)))
            continue;
        _hintInfo.SetSpecialBlockInfo(index);
        return true;
    }
    return false;
}

// ---- Hints that are given

void HintFinder::SetHintInfo(::HintInfo inInfo, bool isUniqueHint)
{
    _hintInfo = std::move(inInfo);
    _isUniqueHint = isUniqueHint;
}

void HintFinder::SetTutoBlockHint(const std::vector<int>& inIndice)
{
    if (inIndice.size() == 1)
        SetSpecialBlockHint(inIndice[0]);
    else if (inIndice.size() == 2)
        _hintInfo.SetInfo(inIndice[0], inIndice[1], {});
}

void HintFinder::SetSpecialBlockHint(int inIndex)
{
    for (int index = 0; index < CELL_COUNT && inIndex == -1; ++index)
        if (EBlockTypeUtil::IsSpecialBlock(LiveBoard::It().GetBlockAt(index).Type))
            inIndex = index;
    _hintIndice.assign(inIndex != -1, inIndex);
}

void HintFinder::Clear()
{
    _hintInfo = {};
    ClearHint();
}
