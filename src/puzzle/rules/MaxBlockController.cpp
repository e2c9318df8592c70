#include "puzzle/rules/MaxBlockController.h"
#include "base/Random.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/level/StageData.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/rules/MissionManager.h"

namespace {
/// So many moves from the end there is no limit.
constexpr int LAST_TURNS = 4;

int GetMaxBlockCountOnOneTurn(int inMaxCount)
{
    return inMaxCount < 6 ? 3 : inMaxCount > 10 ? 5 : 4;
}

/// A goal needs no more blocks than are left to collect.
bool IsWanted(int inType, int inCount)
{
    const MissionManager& mission = MissionManager::It();
    return EBlockTypeUtil::IsNormalBlock(inType) || !mission.IsMissionBlock(inType) ||
           inCount < mission.GetRemainItemCount(inType);
}
} // namespace

int MaxBlockController::GetBlockType()
{
    for (const auto& [type, maxCount] : *StageDataManager::It().StageData.MissionData->MaxBlockCount) {
        if (EBlockTypeUtil::IsTriggerBlock(type))
            continue;
        const int count = LiveBoard::It().GetCurrentBlockCount(type);
        if (count < maxCount && IsWanted(type, count) && CheckCreatable(type, maxCount))
            return type;
    }
    return EBlockType::RANDOM;
}

// The first in a move is always allowed, each further one needs luck.
bool MaxBlockController::CheckCreatable(int inType, int inMaxCount)
{
    const int remainTurn = MissionManager::It().RemainTurn();
    if (remainTurn <= LAST_TURNS)
        return true;
    int& count = _createCountOnTurn[{remainTurn, inType}];
    if (count > 0 && (count >= GetMaxBlockCountOnOneTurn(inMaxCount) || Random::Int(0, 2) == 0))
        return false;
    ++count;
    return true;
}
