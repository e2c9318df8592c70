/*
 * Keeps the number of bears in step with the goal and settles when, where and which bear comes
 * next. Init copies the signs and counts the bears of the stage. An arrival lowers the count and
 * may book a move in _creatingTurns; once that move has come, a spawner that asks takes the
 * booking, raises the count and gets a kind. The tally for each kind in _handedOut is kept apart
 * from the total: it rises when a kind is chosen and falls through RemoveMrvTriggerType.
 */
#include "puzzle/board/BlockTriggerManager.h"
#include "base/Lists.h"
#include "base/Random.h"
#include "puzzle/cells/EBoardObjectType.h"
#include "puzzle/level/StageData.h"
#include "puzzle/rules/BlockPlantManager.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/InGameFlowManager.h"

using namespace EBlockType;

static const StageData& Level()
{
    return StageDataManager::It().StageData;
}

BlockTriggerManager& BlockTriggerManager::It()
{
    static BlockTriggerManager manager;
    return manager;
}

void BlockTriggerManager::Init()
{
    _triggerDatas = *Level().TriggerData->TriggerTypes;
    _creatingTurns.clear();
    const auto bears = std::ranges::count_if(Level().BlockDatas, EBlockTypeUtil::IsTriggerBlock);
    // No bears gives an empty count, not 0. ArriveTriggerBlock then returns at once, so nothing is
    // booked and the places that dereference _bearCount are not reached.
    _bearCount = bears ? std::optional(int(bears)) : std::nullopt;
}

bool BlockTriggerManager::HasTriggerAt(int inIndex, int inBlockType) const
{
    const int* trigger = _triggerDatas.Find(inIndex);
    return trigger && ETriggerTypeUtil::IsTriggerableType(*trigger, inBlockType);
}

// ---- Which bear

int BlockTriggerManager::GetMrvTriggerBlockType()
{
    // Takes the first kind with none out; with {1, 0, 1} that is TRIGGER_BRUMBLE + 1. Chance
    // decides on the first call and when all three are out. The exchange stands left of the || so
    // that the flag is set on each call.
    const auto missing = std::ranges::find_if(_handedOut, [](int count) { return count < 1; });
    const bool isChance = !std::exchange(_hasHandedOut, true) || missing == _handedOut.end();
    const int bear = isChance ? Random::Int(0, int(_handedOut.size())) : int(missing - _handedOut.begin());
    ++_handedOut[bear];
    return TRIGGER_BRUMBLE + bear;
}

void BlockTriggerManager::RemoveMrvTriggerType(int inBlockType)
{
    --_handedOut.at(inBlockType - TRIGGER_BRUMBLE);
}

// ---- The next one

void BlockTriggerManager::ArriveTriggerBlock()
{
    if (!_bearCount)
        return;
    // Lowered before the check, which compares this count with the limits: with two bears, a
    // maximum of 2 and 5 still to collect, 1 < 2 lets the next one be booked.
    --*_bearCount;
    if (CheckNewTriggerBlockRequired())
        _creatingTurns.push_back(GetTriggerBlockCreationTurn());
}

bool BlockTriggerManager::CheckNewTriggerBlockRequired() const
{
    const MissionManager& mission = MissionManager::It();
    if (mission.CheckItemAllCollected(TRIGGER_BRUMBLE) || InGameFlowManager::It().IsLastbloop())
        return false;
    const int remaining = mission.GetRemainItemCount(TRIGGER_BRUMBLE);
    // Booked bears are not in _bearCount yet, so they are held against the remaining goal
    // separately: with 1 to collect and 1 booked, no second is booked.
    return *_bearCount < Level().MissionData->GetMaxBlockCount(TRIGGER_BRUMBLE) && *_bearCount < remaining &&
           int(_creatingTurns.size()) < remaining;
}

// The move in which the next bear may come: at most one a move, as long as there are moves.
int BlockTriggerManager::GetTriggerBlockCreationTurn() const
{
    // With 5 moves used and 6 and 7 booked, the result is 8. The search stops at the last move, so
    // bookings can share that one.
    int turn = MissionManager::It().UsedTurn + 1;
    while (turn < MissionManager::It().InitialTurnCount() && Lists::Has(_creatingTurns, turn))
        ++turn;
    return turn;
}

// Turns are given out in ascending order, so the first is due first.
bool BlockTriggerManager::IsOneDue() const
{
    return !_creatingTurns.empty() && _creatingTurns.front() <= MissionManager::It().UsedTurn;
}

bool BlockTriggerManager::HasNewTriggerBlock() const
{
    return IsOneDue() && !InGameFlowManager::It().IsLastbloop();
}

int BlockTriggerManager::GetNewTriggerBlockType(int inPlantIndex)
{
    // A spawner that must not be used gets 0 before anything is taken, so the booking stays due
    // for another spawner.
    const bool mayEnter = BlockPlantManager::IsExternalPlantIndex(inPlantIndex) ||
                          BlockPlantManager::It().HasOnlyInternalPlants();
    return mayEnter ? GetNextTriggerBlockType() : 0;
}

int BlockTriggerManager::GetNextTriggerBlockType()
{
    if (!IsOneDue())
        return 0;
    // The booking turns into a bear on the board: both changes belong together, or the limits in
    // CheckNewTriggerBlockRequired would count it twice or not at all.
    _creatingTurns.erase(_creatingTurns.begin());
    ++*_bearCount;
    return GetMrvTriggerBlockType();
}
