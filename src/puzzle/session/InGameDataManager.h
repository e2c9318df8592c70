#pragma once
#include "base/Callback.h"
#include "base/Json.h"

class ServerCall;

/// The numbers of a stage, the record of its result for the server, and what the device remembers of stages
/// until the server has heard of it.
class InGameDataManager {
public:
    static InGameDataManager& It();

    // ---- The numbers of the present stage. They can be read until the next one begins

    void Init() { _counts.clear(); }
    void AddUsedItemCount(int inItemId, int inCount) { _counts[USED_ITEM_COUNT + inItemId] += inCount; }
    void AddRemovedBlockType(int inType, int inCount) { _counts[REMOVED_BLOCK_TYPE + inType] += inCount; }
    void AddCreatedSpecialBlockType(int inType, int inCount)
    {
        _counts[CREATED_SP_BLOCK_TYPE + inType] += inCount;
    }
    /// A stripe that the player didn't make.
    void AddBonusStripe() { ++_counts[BONUS_STRIPE]; }
    /// Moves, or whole seconds, before the bonus takes them.
    void SetRemainTurnOnClear();

    int GetUsedItemCount(int inItemId) const { return Count(USED_ITEM_COUNT + inItemId); }
    int GetRemovedBlockType(int inType) const { return Count(REMOVED_BLOCK_TYPE + inType); }
    int GetCreatedSpecialBlockType(int inType) const { return Count(CREATED_SP_BLOCK_TYPE + inType); }

    // ---- Its result

    enum EResult { FAIL = 0, WIN = 1, QUIT = 3 };
    void OnStageCleared();
    void OnStageFailed();
    /// Tells the server's log. Nobody waits for it.
    void SendStageResult(EResult inResult) const;
    /// All values in it are texts.
    Json GetStageResultJsonData(EResult inResult) const;
    /// Of `EMissionResult`: -1 before the first stage.
    int LastGameResult = -1;
    std::string InGameTesterUserId;

    // ---- Since the last clear

    int GetStageFailCount() const;
    /// Offers of an item after a failure.
    int GetInducePopupOfferedTime() const;
    void UpdateInducePopupOfferedTime();
    void ClearInducePopupOfferedTime();

    // ---- A clear that the server has not confirmed: the stage, and the coins of its bonus

    void SaveClearInfoCache(const std::string& inStageId, int inCoinCount);
    void RemoveClearInfoCache() { SaveClearInfoCache("", 0); }
    bool HasCachedClearInfo() const { return !GetCashedClearInfoStageId().empty(); }
    std::string GetCashedClearInfoStageId() const;
    int GetCachedClearInfoCashCount() const;
    /// The server has taken one that was left from the time before the start. The world map tells the player.
    bool StageClearInfoUpdated = false;

    // ---- Axes whose use got lost, or the answer to it

    void AddUsedAxItemCount(const ServerCall& inUse);
    int GetUsedAxItemCount() const;
    void RemoveUsedAxItemData();
    /// Tells the server of them again, behind the spinner. Calls back with whether it knows of all now.
    void ReportUsedAxItems(Callback<bool> inOnReported) const;

private:
    std::string UserId() const;

    /// Keys of `_counts`, most of them with an item or a kind of block added.
    enum {
        REMAIN_TURN = 0,
        BONUS_STRIPE = 1,
        USED_ITEM_COUNT = 100000,
        REMOVED_BLOCK_TYPE = 200000,
        CREATED_SP_BLOCK_TYPE = 300000
    };
    int Count(int inKey) const
    {
        const auto found = _counts.find(inKey);
        return found == _counts.end() ? 0 : found->second;
    }

    std::unordered_map<int, int> _counts;
    /// Failures before the last clear.
    int _lastFailCount = 0;
};
