/*
 * Declares the view of the stage that the rules work with; it keeps no state of its own, so an
 * answer holds only for the moment of the call.
 */
#pragma once
#include "puzzle/rules/LiveBoard.h"

/// The running stage, as the rules see it.
class StageBoard final : public LiveBoard {
public:
    BlockState GetBlockAt(int inIndex) const override;
    BlockState GetBlockMovingTo(int inIndex) const override;

    bool IsSwappingBlock(int inIndex) const override;
    bool HasPretzelAt(int inIndex) const override;
    bool HasPadAt(int inIndex) const override;
    bool HasComeRoundTo(int inIndex) const override;
    // Gives -1 when the stage has no warp controller.
    int GetWarpExit(int inIndex, int inSide) const override;
    int GetWarpEntrance(int inExit) const override;

    std::optional<int> TakeDueTriggerBlock(int inPlantIndex) override;
    bool SpawnBlock(int inPlantIndex, int inType, int inIndex) override;
};
