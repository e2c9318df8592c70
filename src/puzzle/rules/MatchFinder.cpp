/*
 * Collects matches by running MatchFindAlgorithm from one cell after another and marking the cells
 * of what it finds. The algorithm gets these marks too, so a later search does not take marked
 * cells for like blocks. Searches over a list of cells or a map drop the marks first; a swap
 * search keeps them, so they must be cleared beforehand when old matches no longer count.
 */
#include "puzzle/rules/MatchFinder.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/rules/BlockRemovalInfoMaker.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/rules/MatchFindAlgorithm.h"

std::optional<BlockRemovalInfo> MatchFinder::Find(int inIndex, const TypeMap* inTypes)
{
    if (!IsCell(inIndex) || _checkedIndice[inIndex])
        return std::nullopt;
    auto info = MatchFindAlgorithm(inTypes, _checkedIndice).Find(inIndex);
    if (info)
        for (int index : info->Indice)
            _checkedIndice.set(index);
    return info;
}

std::vector<BlockRemovalInfo> MatchFinder::GetMatchedBlockInfo(int lhs, int rhs)
{
    if (lhs < 0 || rhs < 0)
        return GetMatchedBlockInfo(IndexUtil::GetIndiceList(0, CELL_COUNT));
    std::vector<BlockRemovalInfo> infos;
    // The match through the first cell marks its cells before the second is tried.
    for (auto [index, partner] : {std::pair(lhs, rhs), std::pair(rhs, lhs)})
        if (auto info = GetMatchedBlockInfoBySwapAt(index, partner))
            infos.emplace_back(std::move(*info)).SetSwapInfo(lhs, rhs);
    return infos;
}

// A special block fires when it is swapped, whatever its partner is; the partner may still match.
std::optional<BlockRemovalInfo> MatchFinder::GetMatchedBlockInfoBySwapAt(int inIndex, int inPartner)
{
    using namespace EBlockType;
    const int type = LiveBoard::It().GetBlockAt(inIndex).Type;
    if (!EBlockTypeUtil::IsSpecialBlock(type))
        return Find(inIndex);
    // A cleaner yields no removal here, nor does either of two swapped rainbow blocks; a rainbow
    // with another partner does.
    if (type == SPECIAL_CLEANER ||
        (type == SPECIAL_RAINBOW && LiveBoard::It().GetBlockAt(inPartner).Type == SPECIAL_RAINBOW))
        return std::nullopt;
    return BlockRemovalInfoMaker::CreateSpecialRemovalInfo(inIndex, inPartner);
}

std::vector<BlockRemovalInfo> MatchFinder::GetMatchedBlockInfo(const std::vector<int>& inIndice)
{
    ClearMatchedIndice();
    std::vector<BlockRemovalInfo> infos;
    for (int index : inIndice)
        if (auto info = Find(index))
            infos.push_back(std::move(*info));
    return infos;
}

bool MatchFinder::HasMatchedBlockWithTypes(const TypeMap& inTypes)
{
    ClearMatchedIndice();
    for (int index = LastSuccessInitIndex + 1; index < CELL_COUNT; ++index)
        if (Find(index, &inTypes)) {
            // When the first match turns up at cell 20, this becomes 19 and the next call resumes
            // at 20. Without a match it stays unchanged.
            LastSuccessInitIndex = index - 1;
            return true;
        }
    return false;
}
