#pragma once
#include "base/Callback.h"

class LastbloopController;
enum class EMissionResult;

namespace EInGameFlowState {
enum : int {
    NORMAL = 0,
    /// The stage is won: from the celebration on, with the bonus for the moves that are left.
    LASTBLOOP = 1,
    /// The items that were chosen before the stage are put on the board.
    EQUIP_PASSIVE_ITEM = 2,
    /// The two steps of the bonus: all special blocks fire, after what is left has become special blocks.
    SUB_LASTBLOOP_REMOVE_SPECIAL_BLOCK = 101,
    SUB_LASTBLOOP_REMOVE_REMAIN_TURN = 102,
};
}

/// Published when a stage is won, and each time it is lost: the town greets the player accordingly.
struct MessageStageDecided {
    bool isCleared = false;
};

/// Takes a stage to its end when it is won or lost: the celebration, the server, the popups, a new try or the
/// way home. Each step begins when the one before calls back: StageWon.cpp and StageLost.cpp tell them in
/// their order, with those of `MissionManager`.
class InGameFlowManager : public Tracked {
public:
    static InGameFlowManager& It();

    void Init(Callback<> inCloseEngine) { _closeEngine = std::move(inCloseEngine); }
    void ClearData() { CurrentStatus = CurrentSubStatus = EInGameFlowState::NORMAL; }

    /// The goals are met.
    void ClearGame(Ref<LastbloopController> inLastbloop);
    /// isKeepPlayable: more moves would help. Called back when the player goes on with them.
    void FailGame(bool isKeepPlayable, Callback<> onKeepPlaying);

    /// PLAY_ON or FAIL.
    void OnStageFailPopupClosed(EMissionResult inResult);
    /// Asks who gave the stage up whether to try again; without a heart to begin with he goes home at once.
    void ProcessFailStep() { AskForRestart(true); }
    void AskForRestart(bool needsHeart);
    /// A new try, which costs a heart and the items that were chosen for it; or home.
    void RestartGameScene(bool isRestart);
    /// The built-in board anew, without a cover between the scenes.
    static void RestartGameSceneForEditor();
    /// Puts away what the player is aiming.
    static void TurnOffActiveEffects();

    int CurrentStatus = EInGameFlowState::NORMAL;
    int CurrentSubStatus = EInGameFlowState::NORMAL;
    bool IsLastbloop() const { return CurrentStatus == EInGameFlowState::LASTBLOOP; }

    /// The bonus makes special blocks, and then fires them.
    bool IsLastBloopFirstStep() const
    {
        return IsLastbloop() && CurrentSubStatus == EInGameFlowState::SUB_LASTBLOOP_REMOVE_REMAIN_TURN;
    }
    bool IsLastBloopSecondStep() const
    {
        return IsLastbloop() && CurrentSubStatus == EInGameFlowState::SUB_LASTBLOOP_REMOVE_SPECIAL_BLOCK;
    }

private:
    void GiveUp();
    void RequestUsedAxItemCallOnFail(bool needsHeart);
    void OfferRestart(bool needsHeart);
    void OnRestartAnswered(bool isSuccess);

    Callback<> _closeEngine, _onKeepPlaying;
};
