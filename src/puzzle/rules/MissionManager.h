#pragma once
#include "base/Callback.h"
#include "foundation/settings/ResourceName.h"
#include "puzzle/level/StageData.h"

struct BlockRemovalInfo;

/// How a stage ends, or the answer to whether it does.
enum class EMissionResult { NONE = -1, FAIL = 0, CLEAR = 1, PLAY_ON = 2, PASS = 3 };

enum class EMissionDataType { BLOCK = 0, BOARD_TILE = 1, HIDDEN_OBJECT = 2 };
namespace EMissionDataTypeUtil {
/// What the key of a goal stands for.
EMissionDataType GetMissionType(int inKey);
} // namespace EMissionDataTypeUtil

/// When the goal panel shows an item that was counted.
enum class EPanelUpdate {
    NOW,
    /// Together with the next item that it shows.
    LATER,
    /// When the caller tells it: at the end of a flight, most often.
    BY_CALLER,
};

/// Keeps the goals of the running stage, its moves and its time. Items are counted first and shown later; the
/// board is not settled until the panel has caught up. Goals are named by their keys (see `MissionData`); the
/// three bears count as the first.
class MissionManager {
public:
    static MissionManager& It();

    /// Takes the moves and time of the current level, which then names its goals.
    void Init();
    void SetCollectItem(int inKey) { _collected[inKey] = 0; }
    void Clear();

    /// "STAGE_12". It outlives the stage.
    std::string StageId;
    /// 12; -1 for a stage without a number.
    int TrimmedStageId() const;
    /// 12; 0 for a stage without a number.
    int StageIdConverted() const { return ResourceName::GetReverseStageID(StageId); }
    /// It shows nothing but its board, and has no bonus.
    bool IsFirstStage() const { return StageIdConverted() == 1; }
    /// The player had all hearts when the stage began.
    bool HeartFull() const { return _heartFull; }

    // ---- Counting

    /// A block leaves the board. A lazy update is shown later.
    void UpdateMissionData(int inType, bool isLazyUpdate);
    void UpdateMission(int inKey, EPanelUpdate inPanelUpdate);
    /// What is counted at once, and shown when it has made its way to the panel.
    void UpdateLazyMissionData(int inKey) { UpdateMission(inKey, EPanelUpdate::BY_CALLER); }
    void UpdateLazyMissionUI(int inKey);
    /// Items that the panel still has to show, by key. It takes them with the next one.
    OrderedMap<int, int> LazyUpdateItems;
    /// Shows them now: when nothing else keeps the board from being settled, there is no next one.
    void ShowLazyUpdateItems();

    // ---- Goals

    bool IsMissionBlock(int inType) const;
    bool IsMissionTile(int inType) const;
    bool IsMissionHiddenObj(int inType) const;
    bool HasCollectItem(int inKey) const { return _collected.Has(inKey); }
    /// The removal begins with a block that is a goal.
    bool IsMissionBlockRemovalInfo(const BlockRemovalInfo& inInfo) const;

    /// -1 when it is no goal.
    int GetCollectItemCount(int inKey) const;
    int GetItemGoalCount(int inKey) const;
    int GetRemainItemCount(int inType) const;
    OrderedMap<int, int> GetRemainMissionCount() const;
    std::vector<int> GetMissionItemTypes() const;
    bool CheckItemAllCollected(int inKey) const;

    /// Goals that are met with the last move clear the stage.
    EMissionResult CheckClearOrFail() const;
    bool CheckMissionCompleted() const;
    bool CheckMissionFailed() const { return !HasMoreTimeOrTurn(); }
    /// The goals have been met during the stage.
    bool MissionCleared() const { return _missionCleared; }
    /// The panel shows all that was counted.
    bool CheckMissionCountSynced() const;

    // ---- Moves and time

    /// What a continue gives: moves, or seconds.
    static constexpr int PLUS_TURN_COUNT_PLAY_ON = 5, PLUS_TIME_PLAY_ON = 15;
    EStageMode StageMode() const { return _stageMode; }
    int InitialTurnCount() const { return _initialTurn; }
    int RemainTurn() const { return _remainTurn; }
    void SetRemainTurn(int inCount);
    float RemainTime() const { return _remainTime; }
    void SetRemainTime(float inSeconds);
    int UsedTurn = 0;
    /// Removals since the last swap that matched.
    int ComboCount = 0;

    /// A move was made.
    void UpdateTurn();
    /// Every frame, once the clock runs.
    void UpdateRemainTime();
    bool TimePaused = true;
    /// The stage is lost, or the player gives it up: clock and board wait until he goes on after all.
    bool PopupOpened = false;

    bool HasMoreTimeOrTurn() const;
    bool IsTimeFinished() const { return _remainTime <= 0; }
    /// Whether there is a move left for another swap beside those that are under way.
    bool CanSwap(int inSwapsUnderWay) const;

    // ---- The end of the stage, as `InGameFlowManager` leads through it: in StageWon.cpp and StageLost.cpp

    /// Tells the server that the stage is won, and goes home when it knows. Calls back just before.
    void ClearStage(Callback<> onLeaving = {});
    /// The same without the server. The built-in board only calls back, and stays.
    void ClearStageOnTester(Callback<> onLeaving = {});
    /// Offers more moves, where they would help. Nothing while a popup of the end is open.
    void FailMission(bool isKeepPlayable);
    /// Calls back with whether the player wants another try.
    void OpenStageRestartPopup(Callback<bool> onAnswered);
    /// Clears the stage away, and goes back to where it was started: the town, or what tries stages out.
    void MoveToWorldMap(bool isStageCleared);

private:
    void OnStageCleared(bool isKnown, Callback<> onLeaving);
    void OpenPopupStageFail(bool isKeepPlayable, bool isReopenOnEvent);
    void OnClickedContinueOnFailPopup();
    void OnClickedExitOnFailPopup(const std::string& inAnswer, bool isKeepPlayable);

    /// Key to count, in the order of the level.
    OrderedMap<int, int> _collected;
    bool _heartFull = false;
    bool _missionCleared = false;
    EStageMode _stageMode = EStageMode::TURN;
    int _initialTurn = 0;
    int _remainTurn = 0;
    float _remainTime = 0;
};
