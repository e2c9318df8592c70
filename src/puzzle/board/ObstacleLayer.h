#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/board/Stick.h"
#include "puzzle/objects/PretzelController.h"
#include "puzzle/rules/LiveBoard.h"

class Block;

/// What holds blocks back: walls between cells, and pretzels that lie on blocks and take the hits for them.
/// The rules ask `LiveBoard` for them.
class ObstacleLayer : public MRVBehaviour {
public:
    void Init();
    void Clear(bool isRestart);
    /// No wall between the cells and no pretzel on either.
    bool CanMoveBetween(int lhs, int rhs) const { return LiveBoard::It().CanMoveBetween(lhs, rhs); }

    // ---- Pretzels: see `PretzelController`

    void CreateLightObstacle(int inIndex, int inType);
    bool HasPretzelAt(int inIndex) const { return _pretzelController->HasPretzelAt(inIndex); }
    Ref<PretzelObject> GetPretzelObject(int inIndex) const
    {
        return _pretzelController->GetPretzelObjectAt(inIndex);
    }
    /// Whether a pretzel took the hit for a block. The block falls once the pretzel is gone.
    bool CheckPretzel(Block& inBlock);
    void AttackPretzel(int inIndex, Callback<bool> inCallback);
    /// No block waits for its pretzel to crumble.
    bool IsStable() const { return !_pretzelController->IsBreaking(); }
    void FlowObstacles(int inSrcIndex, int inDstIndex, float inSeconds);
    void SinkRise(int inSinkingIndex, int inRisingIndex, float inSeconds);
    /// What it lies on goes without a hit: a pad with its block, a drone, or a bear that is home.
    void Sink(int inIndex) { _pretzelController->Sink(inIndex); }

private:
    /// A new one for each run, so that nothing of the old one calls back.
    std::optional<PretzelController> _pretzelController{std::in_place};
    StickController _stickController;
};
