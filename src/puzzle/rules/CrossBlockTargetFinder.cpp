#include "puzzle/rules/CrossBlockTargetFinder.h"
#include "base/Lists.h"
#include "foundation/helpers/RandomUtil.h"
#include "puzzle/cells/BlockGoal.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/level/MissionData.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/GravityManager.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/rules/MissionManager.h"

using namespace EBlockTypeUtil;

namespace {
constexpr struct {
    KindSet kinds;
    int priority;
} PRIORITIES[] = {
    {{WOODS, BUSHES}, 10},
    {{POPCORN, POPCORN_MACHINE}, 7},
    {{BEARS}, 6},
    {{{NORMAL_YELLOW, NORMAL_PINK}}, 5},
};

int GetPriority(int inKind)
{
    for (const auto& each : PRIORITIES)
        if (each.kinds(inKind))
            return each.priority;
    return 1;
}

bool IsOpenGoal(int inKey)
{
    return MissionManager::It().GetRemainItemCount(inKey) > 0;
}

int GetBoardTileMissionId(int inType)
{
    using namespace EBoardTileType;
    return inType == SEAL_SHORELINE ? int(SEAL)
                                    : MissionData::TYPE_BOARD_TILE_DELTA +
                                          (EBoardTileTypeUtil::IsIceTile(inType) ? int(ICE_LV_1) : inType);
}
} // namespace

CrossBlockTargetInfo CrossBlockTargetFinder::GetAttackTarget(const std::vector<int>& inAdjacent)
{
    const CrossBlockTargetInfo target = ChooseTarget(inAdjacent);
    _currentTargets.push_back(target.index);
    return target;
}

CrossBlockTargetInfo CrossBlockTargetFinder::ChooseTarget(const std::vector<int>& inAdjacent)
{
    CrossBlockTargetInfo best, plain;
    int bestPriority = 0;
    CellSet nominated;
    const auto nominate = [&](CrossBlockTargetInfo inTarget, int inPriority) {
        if (!nominated[inTarget.index] && inPriority > bestPriority) {
            best = inTarget;
            bestPriority = inPriority;
        }
        nominated.set(inTarget.index);
    };
    const std::vector<int> order = RandomUtil::GetIntList(0, CELL_COUNT);
    for (int index : order) {
        // The cell is a target already, for the bear whose way it lies in.
        if (nominated[index])
            continue;
        // Neighbours go with the cross block, unless they outlast a hit.
        const BlockState block = LiveBoard::It().GetBlockAt(index);
        const bool isLost = IsRemovalbleByOneAttack(block.Type) && Lists::Has(inAdjacent, index);
        const int goal = isLost ? -1 : IsMissionItem(index);
        if (IsTriggerBlock(goal)) {
            if (const int next = GetTriggerBlockNextIndex(index); next >= 0)
                nominate({next, index}, GetPriority(goal));
        } else if (goal > 0 && IsAttackableIndex(index)) {
            nominate({index}, GetPriority(goal));
        } else if (plain.index < 0 && (isLost || (goal < 0 && IsAttackableIndex(index)))) {
            plain = {index};
        }
    }
    if (bestPriority > 0)
        return best;
    if (plain.index >= 0)
        return plain;
    for (int index : order)
        if (BoardTileManager::It().IsBlockPlaceablePosition(index))
            return {index};
    return {order[0]};
}

bool CrossBlockTargetFinder::IsAttackableIndex(int inIndex) const
{
    constexpr int MAX_BOARD_TILE_CHECK_COUNT = 2;
    const BlockState block = LiveBoard::It().GetBlockAt(inIndex);
    return block && !block.IsRemoving && IsAttackableByCrossBlock(block.Type) &&
           BoardTileManager::It().IsBlockPlaceablePosition(inIndex) &&
           !Lists::Has(_currentTargets, inIndex) && _boardTileChecker[inIndex] <= MAX_BOARD_TILE_CHECK_COUNT;
}

int CrossBlockTargetFinder::IsMissionItem(int inIndex)
{
    const int block = LiveBoard::It().GetBlockAtOrMovingTo(inIndex).Type;
    if (block == NOT_DEFINED)
        return -1;
    if (IsOpenGoal(GoalOfHit(block)))
        return block != POPCORN_MACHINE || AreAllPopcornsTargeted() ? block : -1;

    const int ground = BoardTileManager::It().GetTypeAt(inIndex);
    const int goal = GetBoardTileMissionId(ground);
    // The hidden creatures lie under the ice.
    constexpr int HIDDEN_CREATURES = MissionData::TYPE_HIDDEN_OBJ_DELTA + 1;
    if (ground == EBoardTileType::NOT_EXIST ||
        (!IsOpenGoal(goal) && !(EBoardTileTypeUtil::IsIceTile(ground) && IsOpenGoal(HIDDEN_CREATURES))))
        return -1;
    ++_boardTileChecker[inIndex];
    return goal;
}

bool CrossBlockTargetFinder::AreAllPopcornsTargeted() const
{
    for (int index = 0; index < CELL_COUNT; ++index)
        if (LiveBoard::It().GetBlockAtOrMovingTo(index).Type == POPCORN &&
            !Lists::Has(_currentTargets, index))
            return false;
    return true;
}

// Bears walk on when the block below them goes.
int CrossBlockTargetFinder::GetTriggerBlockNextIndex(int inIndex) const
{
    using namespace ERelativeDirection;
    std::array directions = {STRAIGHT, DIAGONAL_FIRST, DIAGONAL_SECOND};
    if (Random::Int(0, 2))
        std::swap(directions[1], directions[2]);
    for (int direction : directions)
        if (const int next = GravityManager::It().GetNextIndex(inIndex, direction); IsAttackableIndex(next))
            return next;
    return -1;
}
