#pragma once
#include "base/Common.h"

/// The numbers of a stage for its result, which nobody counts yet, and what the device remembers of stages
/// until the server has heard of it.
class InGameDataManager {
public:
    static InGameDataManager& It();

    void Init() {}
    void AddRemovedBlockType(int /*inType*/, int /*inCount*/) {}
    void AddCreatedSpecialBlockType(int /*inType*/, int /*inCount*/) {}

    // ---- A clear that the server has not confirmed: the stage, and the coins of its bonus

    void SaveClearInfoCache(const std::string& inStageId, int inCoinCount);
    void RemoveClearInfoCache() { SaveClearInfoCache("", 0); }
    bool HasCachedClearInfo() const { return !GetCashedClearInfoStageId().empty(); }
    std::string GetCashedClearInfoStageId() const;
    int GetCachedClearInfoCashCount() const;
    /// The server has taken one that was left from the time before the start. The world map tells the player.
    bool StageClearInfoUpdated = false;

    // ---- Axes whose use the server has not heard of

    void AddUsedAxItemCount();
    int GetUsedAxItemCount() const;
    void RemoveUsedAxItemData();
};
