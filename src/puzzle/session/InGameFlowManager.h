#pragma once
#include "base/Callback.h"
#include "base/Log.h"

class LastbloopController;

namespace EInGameFlowStatus {
enum : int {
    NONE = 0,
    /// The bonus for the moves that are left.
    LASTBLOOP = 1,
    /// The items that were chosen before the stage are put on the board.
    EQUIP_PASSIVE_ITEM = 2,
    SUB_LASTBLOOP_REMOVE_SPECIAL_BLOCK = 101,
};
}

/// What follows when a stage is cleared or has failed. Not built yet: the board stands still.
class InGameFlowManager {
public:
    static InGameFlowManager& It()
    {
        static InGameFlowManager manager;
        return manager;
    }

    void Init(Callback<> inCloseEngine) { _closeEngine = std::move(inCloseEngine); }
    void ClearData() { CurrentStatus = CurrentSubStatus = EInGameFlowStatus::NONE; }

    void ClearGame(Ref<LastbloopController> /*inLastbloop*/)
    {
        Log::Info("The stage is cleared.");
        _closeEngine();
    }
    /// isKeepPlayable: more moves would help. Called back when the player goes on with them.
    void FailGame(bool /*isKeepPlayable*/, Callback<> /*onKeepPlaying*/)
    {
        Log::Info("The stage has failed.");
        _closeEngine();
    }

    int CurrentStatus = EInGameFlowStatus::NONE;
    int CurrentSubStatus = EInGameFlowStatus::NONE;
    bool IsLastbloop() const { return CurrentStatus == EInGameFlowStatus::LASTBLOOP; }

private:
    Callback<> _closeEngine;
};
