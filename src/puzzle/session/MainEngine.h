#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/sliding/BlockShuffler.h"

class LastbloopController;

/// Drives a running stage. Every frame it moves the blocks, lets the judge look and reads touch; when a move
/// has settled it runs what follows: rain, facilities, goals, and the next move.
class MainEngine : public MRVBehaviour {
public:
    /// Sets up the managers of the rules. Frames count from here on.
    void InitEngine();
    /// The stage is over, on whatever way: nothing here runs any more.
    void CloseEngine();

    void SetTouchable(bool isTouchable);
    /// When the board is at rest: judges the goals after a whole move, else waits for the next one.
    void SetIdle(bool isOneCycleComplete);
    void OneFlowComplete() { SetIdle(true); }
    /// The tutorial held a swap back after its blocks had moved.
    void KeepSwappingByTutorial(int inLhsIndex, int inRhsIndex);
    /// More moves, or more time, were bought.
    void OnClickedKeepPlayingOnFailPopup();
    void OnTestButtonTouched();
    /// The facilities move after this turn, and no swap may come between.
    bool HasObjectStepNotAllowingSwap() const;

    void Fields(FieldList& f) override;

protected:
    void OnCreate() override { SetEnabled(false); }
    void OnUpdate() override;

private:
    // ---- The player

    void UpdateClock();
    void EndForsakenAim();
    void ProcessTouchResult(ETouchResult inResult);
    void RemoveSpecialBlock(int inIndex);
    void UseInGameItem(int inItemId, int inIndex);
    void ProcessDragEndResult(int inIndex, Vec2 inPosition);
    void OnSwapped(int inSrcIndex, int inDstIndex, int inResult);
    void OnBlockMatched(const std::vector<int>& inIndice);

    // ---- The end of a move

    void OnStable();
    void CheckObjectStep();
    void CheckMissionResult();
    void ReadyForNext();
    void OnShuffled(bool isPlayable);
    void OnOneFlowCompleted();
    void ClearData();

    Ref<LastbloopController> _lastbloopController;
    BlockShuffler _blockShuffler;
};
