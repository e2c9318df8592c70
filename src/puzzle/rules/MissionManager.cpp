/*
 * Counts collected items against the level's goals and tracks the moves and time left. A removed
 * block passes through UpdateMissionData, which picks when the panel shows it, to UpdateMission,
 * which raises the count and notes whether all goals are met. Counts in _collected therefore run
 * ahead of the panel, and CheckMissionCountSynced tells when it has caught up. StageData::Init has
 * to register the goals first, since items without an entry in _collected are ignored.
 */
#include "puzzle/rules/MissionManager.h"
#include "base/Text.h"
#include "engine/Clock.h"
#include "puzzle/cells/BlockGoal.h"
#include "puzzle/rules/BlockRemovalInfo.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/rules/MissionPanel.h"

namespace {
const MissionData& Goals()
{
    return *StageDataManager::It().StageData.MissionData;
}

/// -1 when there is none.
int CountOf(const OrderedMap<int, int>& inCounts, int inKey)
{
    const int* count = inCounts.Find(inKey);
    return count ? *count : -1;
}
} // namespace

EMissionDataType EMissionDataTypeUtil::GetMissionType(int inKey)
{
    // Keys are split into ranges by the two deltas, so the higher one is tested first and the rest
    // is divided at the lower one.
    if (inKey > MissionData::TYPE_HIDDEN_OBJ_DELTA)
        return EMissionDataType::HIDDEN_OBJECT;
    return inKey < MissionData::TYPE_BOARD_TILE_DELTA ? EMissionDataType::BLOCK
                                                      : EMissionDataType::BOARD_TILE;
}

MissionManager& MissionManager::It()
{
    static MissionManager manager;
    return manager;
}

void MissionManager::Clear()
{
    // StageId, the stage mode, the hearts flag and TimePaused are left as they are.
    UsedTurn = ComboCount = _initialTurn = _remainTurn = 0;
    _remainTime = 0;
    _missionCleared = PopupOpened = false;
    _collected.clear();
    LazyUpdateItems.clear();
}

int MissionManager::TrimmedStageId() const
{
    if (StageId.find(ResourceName::STAGE_PREFIX) == std::string::npos)
        return -1;
    // A prefix without a readable number after the last underscore also gives -1.
    return Text::ToInt(StageId.substr(StageId.rfind('_') + 1)).value_or(-1);
}

// ---- Counting

void MissionManager::UpdateMissionData(int inType, bool isLazyUpdate)
{
    const int key = EBlockTypeUtil::GoalOf(inType);
    // Some are hit several times before they go, and the seal is counted when it is freed.
    if (!IsMissionBlock(key) || !EBlockTypeUtil::IsRemovalbleByOneAttack(key) ||
        EBlockTypeUtil::IsLazyMissionData(key))
        return;
    const int shown = MissionPanel::It().GetMissionItemCurrentUICount(key);
    // Only an item that the panel still has room for waits for a flight. Once the panel shows the
    // goal count, or answers with a negative one, the update is made at once.
    const bool isFlying =
        EBlockTypeUtil::IsBlockFlyingToMissionUI(key) && shown >= 0 && shown < GetItemGoalCount(key);
    UpdateMission(key, !isFlying      ? EPanelUpdate::NOW
                       : isLazyUpdate ? EPanelUpdate::LATER
                                      : EPanelUpdate::BY_CALLER);
}

void MissionManager::UpdateMission(int inKey, EPanelUpdate inPanelUpdate)
{
    const int key = EBlockTypeUtil::GoalOf(inKey);
    int* count = _collected.Find(key);
    // This lookup must not create an entry: CheckMissionCompleted goes through _collected, so a
    // stray key would become a goal.
    if (!count)
        return;
    // The panel stops at the goal, and so must the count, or the two would never agree.
    if (*count < GetItemGoalCount(key))
        ++*count;
    if (inPanelUpdate == EPanelUpdate::NOW)
        MissionPanel::It().UpdateMission(key, 1);
    if (inPanelUpdate == EPanelUpdate::LATER)
        ++LazyUpdateItems[key];
    // Once set, the flag holds until Clear, whatever later checks say.
    _missionCleared |= CheckMissionCompleted();
}

void MissionManager::UpdateLazyMissionUI(int inKey)
{
    MissionPanel::It().UpdateMission(inKey, 1);
}

void MissionManager::ShowLazyUpdateItems()
{
    // The list is emptied before the panel is told, so items that are added meanwhile wait for the
    // next round instead of changing the list under the loop.
    for (const auto& [key, count] : std::exchange(LazyUpdateItems, {}))
        MissionPanel::It().UpdateMission(key, count);
}

// ---- Goals

bool MissionManager::IsMissionBlock(int inType) const
{
    return Goals().IsMissionType(inType);
}

bool MissionManager::IsMissionTile(int inType) const
{
    // Tiles and hidden objects share one key space with blocks; the delta moves a plain type into
    // its own range.
    return Goals().IsMissionType(inType + MissionData::TYPE_BOARD_TILE_DELTA);
}

bool MissionManager::IsMissionHiddenObj(int inType) const
{
    return Goals().IsMissionType(inType + MissionData::TYPE_HIDDEN_OBJ_DELTA);
}

bool MissionManager::IsMissionBlockRemovalInfo(const BlockRemovalInfo& inInfo) const
{
    // Only the first cell is looked at, and its kind is read from the board in play, so ask while
    // the block is still there.
    return !inInfo.Indice.empty() &&
           IsMissionBlock(LiveBoard::It().GetBlockAtOrMovingTo(inInfo.Indice.front()).Type);
}

int MissionManager::GetCollectItemCount(int inKey) const
{
    return CountOf(_collected, inKey);
}

int MissionManager::GetItemGoalCount(int inKey) const
{
    return CountOf(Goals().GetItems(), inKey);
}

int MissionManager::GetRemainItemCount(int inType) const
{
    const int key = EBlockTypeUtil::GoalOf(inType);
    const int* collected = _collected.Find(key);
    // With a goal of 10 and 4 collected this gives 6. A met goal gives 0, which differs from the
    // -1 of a type that is no goal.
    return collected ? GetItemGoalCount(key) - *collected : -1;
}

OrderedMap<int, int> MissionManager::GetRemainMissionCount() const
{
    OrderedMap<int, int> counts;
    for (const auto& [key, required] : Goals().GetItems())
        counts[key] = required - GetCollectItemCount(key);
    return counts;
}

std::vector<int> MissionManager::GetMissionItemTypes() const
{
    std::vector<int> keys;
    for (const auto& [key, count] : _collected)
        keys.push_back(key);
    return keys;
}

bool MissionManager::CheckItemAllCollected(int inKey) const
{
    const int* collected = _collected.Find(inKey);
    return collected && *collected >= GetItemGoalCount(inKey);
}

EMissionResult MissionManager::CheckClearOrFail() const
{
    if (CheckMissionCompleted())
        return EMissionResult::CLEAR;
    return CheckMissionFailed() ? EMissionResult::FAIL : EMissionResult::NONE;
}

bool MissionManager::CheckMissionCompleted() const
{
    // With no goals registered this is true, and CheckClearOrFail then answers CLEAR.
    return std::ranges::all_of(_collected,
                               [this](const auto& item) { return CheckItemAllCollected(item.first); });
}

bool MissionManager::CheckMissionCountSynced() const
{
    return std::ranges::all_of(_collected, [](const auto& item) {
        // The panel may be ahead of the count, but not behind it.
        return item.second <= MissionPanel::It().GetMissionItemCurrentUICount(item.first);
    });
}

// ---- Moves and time

void MissionManager::UpdateTurn()
{
    ++UsedTurn;
    // In a timed stage the move is still added to UsedTurn, but the remaining moves stay put.
    if (_stageMode == EStageMode::TURN)
        SetRemainTurn(_remainTurn - 1);
}

void MissionManager::SetRemainTurn(int inCount)
{
    _remainTurn = inCount;
    MissionPanel::It().UpdateTurn(_remainTurn);
}

void MissionManager::UpdateRemainTime()
{
    // Each of the three conditions alone stops the clock; the time that passes meanwhile is not
    // made up later.
    if (!TimePaused && !PopupOpened && !MissionPanel::It().IsCovered())
        SetRemainTime(_remainTime - Clock::Delta());
}

void MissionManager::SetRemainTime(float inSeconds)
{
    // A long frame may overshoot: 0.01 seconds left minus 0.03 becomes 0, not a negative time.
    _remainTime = std::max(0.0f, inSeconds);
    MissionPanel::It().UpdateTime(_remainTime);
}

bool MissionManager::HasMoreTimeOrTurn() const
{
    return _stageMode == EStageMode::TIME ? _remainTime > 0 : _remainTurn > 0;
}

bool MissionManager::CanSwap(int inSwapsUnderWay) const
{
    // Swaps under way have not yet been taken off the remaining moves. With 3 moves left and 2
    // swaps under way another may start; with 3 under way it may not.
    return _stageMode == EStageMode::TIME || inSwapsUnderWay < _remainTurn;
}

// ---- What a level asks of the running stage

void StageData::Init() const
{
    // Registering sets the count to 0, so calling this in the middle of a stage would lose what
    // was collected.
    for (const auto& [key, count] : MissionData->GetItems())
        MissionManager::It().SetCollectItem(key);
}

bool WeatherData::IsRaningNow() const
{
    // Rain depends on the remaining moves, so extra moves given through SetRemainTurn can change
    // the answer, and with it LiveBoard::HasPadAt.
    return IsRainingOn(MissionManager::It().RemainTurn());
}
