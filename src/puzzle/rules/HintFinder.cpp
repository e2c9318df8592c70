#include "puzzle/rules/HintFinder.h"
#include "puzzle/board/BoardTileManager.h"
#include "puzzle/board/EBlockType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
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
        return neighbour >= 0 && EBlockTypeUtil::IsMatchableWithRainbow(inTypes[neighbour]);
    });
}
} // namespace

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
                _hintInfo = {index, neighbour, false, match->Indice, match->Type};
                std::erase(_hintInfo.MatchIndice, neighbour);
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
        _hintInfo.TargetIndex = index;
        _hintInfo.IsSpecialBlock = true;
        return true;
    }
    return false;
}

void HintFinder::SetHintInfo(::HintInfo inInfo, bool isUniqueHint)
{
    _hintInfo = std::move(inInfo);
    _isUniqueHint = isUniqueHint;
}
