/*
 * Works out what a special block takes when it fires, and when each cell goes. `BLASTS` gives most
 * kinds their cells and speed; a rainbow is handled apart, because its cells depend on a partner
 * or on chance. The cells are collected first, then those that a blast can't take are dropped, and
 * the times are set for what remains. The board is only read here, so a result describes the
 * moment of the call.
 */
#include "puzzle/rules/BlockRemovalInfoMaker.h"
#include "base/Log.h"
#include "base/Random.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/rules/LiveBoard.h"

namespace {
using Indice = std::vector<int>;
namespace Block = EBlockType;
namespace Removal = EBlockRemovalType;

constexpr int NO_INDEX = -1;
constexpr float RAINBOW_BLOCK_REMOVAL_DELAY = 0.2f;

// The unnamed parameters make the signature fit `Blast::getRange`.
void GetColumn(int inIndex, Indice& outResult, const Indice&, bool)
{
    IndexUtil::GetVerticalBlockIndice(inIndex, -1, true, outResult);
}
void GetRow(int inIndex, Indice& outResult, const Indice&, bool)
{
    IndexUtil::GetHorizontalBlockIndice(inIndex, -1, true, outResult);
}
void GetColumnAndRow(int inIndex, Indice& outResult, const Indice&, bool)
{
    IndexUtil::GetCrossAllIndice(inIndex, outResult);
}

/// Instead of a speed: the ring around the source goes first, then the rest.
constexpr float IN_RINGS = 0;

/// How each special block fires.
struct Blast {
    int blockType;
    int removalType;
    void (*getRange)(int inIndex, Indice& outResult, const Indice& inExclude, bool includeItself);
    // At 0.02 a block five cells away goes after 0.1 seconds.
    float secondsPerCell;
};
// Looked up by block type, so the order of the rows doesn't matter as long as no block type
// appears twice. Two block types may share a removal type.
constexpr Blast BLASTS[] = {
    {Block::SPECIAL_MATCH_4_V, Removal::SPECIAL_STRIPE_V, GetColumn, 0.02f},
    {Block::SPECIAL_MATCH_4_H, Removal::SPECIAL_STRIPE_H, GetRow, 0.02f},
    {Block::SPECIAL_MATCH_LT, Removal::SPECIAL_CIRCLE, IndexUtil::GetCircleIndice, IN_RINGS},
    {Block::SPECIAL_MATCH_6, Removal::SPECIAL_HYPER_CIRCLE, IndexUtil::GetCircleBlockIndiceLv2, 0.15f},
    {Block::SPECIAL_CROSS, Removal::SPECIAL_CROSS, IndexUtil::GetCross4Indice, 0.15f},
    {Block::SPECIAL_CLEANER, Removal::SPECIAL_CIRCLE, IndexUtil::GetCircleIndice, IN_RINGS},
    {Block::SPECIAL_CLEANER_BOMB, Removal::SPECIAL_CLEANER_BOMB, IndexUtil::GetCircleIndice, 0.15f},
    {Block::SPECIAL_CRABOO, Removal::SPECIAL_CRABOO, GetColumnAndRow, 0.02f},
    {Block::SPECIAL_SKUNK, Removal::SPECIAL_HYPER_CIRCLE, IndexUtil::GetHyperCircleBlockIndice, 0.15f},
};

// Null for a kind without a row, which includes the rainbow; callers have to test for that one
// themselves.
const Blast* FindBlast(int inBlockType)
{
    const auto* found = std::ranges::find(BLASTS, inBlockType, &Blast::blockType);
    return found == std::end(BLASTS) ? nullptr : found;
}

bool IsRemovable(int inIndex)
{
    const LiveBoard& board = LiveBoard::It();
    const BlockState block = board.GetBlockAtOrMovingTo(inIndex);
    // A pretzel makes a cell a target even when the kind of its block is not. It is looked up at
    // the block's own `Index`, not at the cell asked for.
    return block && !block.IsRemoving &&
           (EBlockTypeUtil::IsRemovableBySpecialBlock(block.Type) || board.HasPretzelAt(block.Index));
}

// The cell to keep stays whatever its block is or does, so a special block doesn't drop out of its
// own blast. `NO_INDEX` matches no cell and keeps none.
void RemoveUnremovable(Indice& ioIndice, int inKeep)
{
    std::erase_if(ioIndice, [&](int index) { return index != inKeep && !IsRemovable(index); });
}

std::vector<float> GetDelayTimes(int inSource, const Indice& inIndice, float inSecondsPerCell)
{
    // Indexed by cell and not by place in `inIndice`, so it needs the full board size. Cells
    // outside the blast stay at 0. `inSource` must be a cell, as it is written to below.
    std::vector<float> times(CELL_COUNT);
    for (int index : inIndice) {
        // The distance is divided by the block width to count in cells: three widths at 0.15 give
        // 0.45 seconds.
        const float cells = IndexUtil::GetDistanceBetween(inSource, index) / GameConfig::BLOCK_WIDTH;
        times[index] = inSecondsPerCell == IN_RINGS ? IndexUtil::GetLTRemovalDistance(inSource, index)
                                                    : cells * inSecondsPerCell;
    }
    times[inSource] = 0;
    return times;
}

// In ascending order of cells, which is also the order in which a rainbow takes them. A block
// under way counts at the cell it is heading for, and blocks on their way out are not sorted out
// yet.
Indice GetIndiceSameType(int inType)
{
    Indice indice;
    for (int index = 0; index < CELL_COUNT; ++index)
        if (LiveBoard::It().GetBlockAtOrMovingTo(index).Type == inType)
            indice.push_back(index);
    return indice;
}

/// The cells of a random colour, but neither of the rarest nor of the most frequent one; nothing when none is
/// left.
Indice GetRandomColorIndice()
{
    std::vector<Indice> colors;
    for (int type = Block::NORMAL_BLOCK_START; type <= Block::NORMAL_BLOCK_END; ++type)
        if (Indice indice = GetIndiceSameType(type); !indice.empty())
            colors.push_back(std::move(indice));
    // Both searches return the first of equals. Counts of 5, 9, 7 and 12 leave the colours with 9
    // and 7. Counts of 5 and 9 leave nothing, but with 6 and 6 both searches find the first colour
    // and the second one remains.
    const auto rarest = std::ranges::min_element(colors, {}, &Indice::size);
    const auto mostFrequent = std::ranges::max_element(colors, {}, &Indice::size);
    std::vector<Indice*> candidates;
    for (auto color = colors.begin(); color != colors.end(); ++color)
        if (color != rarest && color != mostFrequent)
            candidates.push_back(&*color);
    if (candidates.empty())
        return {};
    Indice& chosen = *candidates[Random::Int(0, int(candidates.size()))];
    if (!chosen.empty())
        return std::move(chosen);
    Log::Error("BlockRemovalManager::RemoveRandomBlockBySpecialBlock() - indiceByType[targetType] == null || "
               "indiceByType[targetType].Count == 0");
    return colors.back();
}
} // namespace

std::optional<BlockRemovalInfo> BlockRemovalInfoMaker::CreateSpecialRemovalInfo(int inSource, int inPartner)
{
    const auto isBusy = [](const BlockState& inBlock) { return inBlock.IsRemoving || inBlock.IsSliding; };
    const BlockState block = LiveBoard::It().GetBlockAt(inSource);
    const BlockState partner = LiveBoard::It().GetBlockAt(inPartner);
    // An empty partner cell is no obstacle, but a partner in motion is, for every kind of special
    // block.
    if (!block || isBusy(block) || isBusy(partner))
        return std::nullopt;
    // Without a partner a rainbow passes this test and draws its colour in `GetSpecialBlockRange`.
    if (block.Type == Block::SPECIAL_RAINBOW && partner &&
        !EBlockTypeUtil::IsMatchableWithRainbow(partner.Type))
        return std::nullopt;
    return CreateSpecialRemovalInfoAt(inSource, block.Type, inPartner);
}

std::optional<BlockRemovalInfo>
BlockRemovalInfoMaker::CreateSpecialRemovalInfoAt(int inSource, int inBlockType, int inPartner)
{
    const Blast* blast = FindBlast(inBlockType);
    // The check for a cell also protects the tables below, which are indexed by the source.
    if (!IsCell(inSource) || (!blast && inBlockType != Block::SPECIAL_RAINBOW))
        return std::nullopt;

    Indice range = GetSpecialBlockRange(inBlockType, inSource, inPartner);
    if (blast) {
        // Needs its own statement before the return: there `range` is moved away, and the times
        // would be computed from an empty list.
        auto times = GetDelayTimes(inSource, range, blast->secondsPerCell);
        return BlockRemovalInfo{blast->removalType, inSource, std::move(range), std::move(times)};
    }
    // A rainbow takes one block after the other, itself last.
    std::vector<float> times(CELL_COUNT);
    // Counts places in the trimmed range, so dropped cells leave no pause. Three blocks go at 0,
    // 0.2 and 0.4 seconds, and the rainbow at 0.6.
    for (size_t i = 0; i < range.size(); ++i)
        times[range[i]] = float(i) * RAINBOW_BLOCK_REMOVAL_DELAY;
    return BlockRemovalInfo{Removal::SPECIAL_RAINBOW, inSource, std::move(range), std::move(times)};
}

std::vector<int> BlockRemovalInfoMaker::GetSpecialBlockRange(int inBlockType, int inSource, int inPartner)
{
    Indice range;
    if (const Blast* blast = FindBlast(inBlockType))
        blast->getRange(inSource, range, {}, true);
    else if (inBlockType == Block::SPECIAL_RAINBOW) {
        // Only a rainbow looks at the partner; the other kinds have the same range with or without
        // one.
        const BlockState partner = LiveBoard::It().GetBlockAt(inPartner);
        range = partner ? GetIndiceSameType(partner.Type) : GetRandomColorIndice();
        // Added at the end because the place in the list decides the time.
        range.push_back(inSource);
    }
    // Where a cleaner explodes, no block of its own is left to be kept.
    RemoveUnremovable(range, inBlockType == Block::SPECIAL_CLEANER_BOMB ? NO_INDEX : inSource);
    return range;
}

std::optional<BlockRemovalInfo> BlockRemovalInfoMaker::GetRandomBlockRemovalInfoBySpecialBlock(int inIndex)
{
    const Indice indice = GetRandomColorIndice();
    if (indice.empty())
        return BlockRemovalInfo{Removal::NOT_DEFINED, inIndex, {inIndex}};
    // The partner has to rest on its cell, or `CreateSpecialRemovalInfo` would turn it down.
    const auto target = std::ranges::find_if(indice, [](int index) {
        const BlockState block = LiveBoard::It().GetBlockAt(index);
        return block && !block.IsRemoving && !block.IsSliding;
    });
    // When all blocks of the colour are in motion, no partner is passed on, and the range draws a
    // colour anew, perhaps another one.
    return CreateSpecialRemovalInfo(inIndex, target == indice.end() ? NO_INDEX : *target);
}

BlockRemovalInfo BlockRemovalInfoMaker::CreateAllBlockRemovalInfo(int inSource)
{
    Indice indice;
    for (int column = 0; column < COLUMN_COUNT; ++column)
        IndexUtil::GetVerticalBlockIndice(column, -1, true, indice);
    RemoveUnremovable(indice, inSource);
    // The list runs by columns, but the times grow with the distance from the source: four cells
    // away means 0.4 seconds.
    auto times = GetDelayTimes(inSource, indice, 0.1f);
    return {Removal::SPECIAL_REMOVE_ALL, inSource, std::move(indice), std::move(times)};
}
