/*
 * Collects the ways of one or two steps that the caller's test accepts, weighs each by its last
 * cell alone, and draws one of the best.
 */
#include "puzzle/objects/goals/BushBunnyHidingPosFinder.h"
#include "foundation/helpers/RandomUtil.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/rules/LiveBoard.h"

std::vector<int> BushBunnyHidingPosFinder::Find(int inIndex, const std::function<bool(int)>& inCanHideAt)
{
    using namespace EDirection;
    std::vector<std::vector<int>> best;
    int bestWeight = 0;
    const auto weigh = [&](std::vector<int> inWay) {
        const int weight = GetWeightAt(inWay.back());
        // Weights can be below zero, so the first way has to get in by the empty test, not by
        // beating 0.
        if (best.empty() || weight > bestWeight) {
            best.clear();
            bestWeight = weight;
        }
        if (weight == bestWeight)
            best.push_back(std::move(inWay));
    };

    for (int direction : {TOP, RIGHT, BOTTOM, LEFT}) {
        const int first = IndexUtil::GetIndexByDirection(inIndex, direction);
        if (!inCanHideAt(first))
            continue;
        weigh({first});
        const bool isUpright = direction == TOP || direction == BOTTOM;
        // Straight on or to either side, never back. A diagonal cell may be reached twice, by TOP
        // then RIGHT and by RIGHT then TOP, which doubles its chance in the draw.
        for (int onward : {direction, int(isUpright ? RIGHT : TOP), int(isUpright ? LEFT : BOTTOM)})
            if (const int second = IndexUtil::GetIndexByDirection(first, onward); inCanHideAt(second))
                weigh({first, second});
    }
    return best.empty() ? std::vector<int>() : RandomUtil::RemoveOneItemByRandom(best);
}

int BushBunnyHidingPosFinder::GetWeightAt(int inIndex)
{
    constexpr int PER_LEVEL = 10;
    const LiveBoard& board = LiveBoard::It();
    // A type two above BUSH_LV_1 with three counted neighbours weighs 10 * 2 - 3 = 17. Even eight
    // neighbours cost less than one level.
    int weight = PER_LEVEL * (board.GetBlockAt(inIndex).Type - EBlockType::BUSH_LV_1);
    for (int neighbour : IndexUtil::GetAdjacentIndice(inIndex)) {
        const int type = board.GetBlockAt(neighbour).Type;
        weight -=
            EBlockTypeUtil::IsSpecialBlock(type) ||
            (EBlockTypeUtil::IsNormalBlock(type) && IndexUtil::IsCrossAdjacentIndex(inIndex, neighbour));
    }
    return weight;
}
