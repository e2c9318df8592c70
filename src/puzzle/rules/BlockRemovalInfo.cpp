/*
 * Answers questions about one removal from its type, source and cells. The type is compared with
 * ranges of `EBlockRemovalType`, so the order of those constants matters here. Only the target of
 * a rainbow is read from the board in play.
 */
#include "puzzle/rules/BlockRemovalInfo.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/rules/LiveBoard.h"

namespace {
namespace Removal = EBlockRemovalType;
constexpr KindSet NORMAL_MATCHES = {{Removal::NORMAL_MATCH_START, Removal::NORMAL_MATCH_END}};
constexpr KindSet CREATING_MATCHES = {{Removal::NORMAL_4_RECT, Removal::NORMAL_MATCH_END}};
constexpr KindSet SPECIAL_MATCHES = {{Removal::SPECIAL_MATCH_START, Removal::SPECIAL_MATCH_END},
                                     Removal::REMOVE_BY_CLEANER};
} // namespace

float BlockRemovalInfo::GetDelayTimeAt(int inIndex) const
{
    // The cast turns a negative index into a huge one, so -1 gives 0 just like an empty table.
    return size_t(inIndex) < DelayTimes.size() ? DelayTimes[inIndex] : 0;
}

bool BlockRemovalInfo::IsNormalMatch() const
{
    return NORMAL_MATCHES(Type);
}
bool BlockRemovalInfo::IsCreatingSpecialBlock() const
{
    return CREATING_MATCHES(Type);
}
bool BlockRemovalInfo::IsSpecialMatch() const
{
    return SPECIAL_MATCHES(Type);
}

bool BlockRemovalInfo::IsHorizontal4Match() const
{
    // Source 20 with 21, 22 and 23 has distances 1, 2 and 3: two of three count, and 4 > 3 makes
    // it a row. In a column the neighbours are whole rows away.
    const auto isInRow = [this](int inIndex) { return std::abs(inIndex - SrcIndex) <= 2; };
    return Type == Removal::NORMAL_4 &&
           2 * std::count_if(Indice.begin(), Indice.end(), isInRow) > std::ssize(Indice);
}

int EBlockRemovalTypeUtil::GetSpecialBlockType(const BlockRemovalInfo& inInfo)
{
    using namespace EBlockType;
    // From NORMAL_3 to NORMAL_7. A block made by a column fires along its row, and the other way round.
    constexpr int BLOCKS[] = {
        -1, SPECIAL_CROSS, SPECIAL_MATCH_4_H, SPECIAL_MATCH_LT, SPECIAL_RAINBOW, SPECIAL_RAINBOW};
    // Has to come before the table, whose entry for four holds only the answer for a column.
    if (inInfo.IsHorizontal4Match())
        return SPECIAL_MATCH_4_V;
    return inInfo.IsNormalMatch() ? BLOCKS[inInfo.Type] : -1;
}

int EBlockRemovalTypeUtil::GetTargetBlockTypeByRainbowBlock(const BlockRemovalInfo& inInfo)
{
    for (int index : inInfo.Indice)
        if (index != inInfo.SrcIndex)
            return LiveBoard::It().GetBlockAtOrMovingTo(index).Type;
    return -1;
}
