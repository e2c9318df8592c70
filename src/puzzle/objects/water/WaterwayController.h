#pragma once
#include "base/Callback.h"
#include "puzzle/board/LayerManager.h"

/// Carries all that is on the waterways one cell on: pads, blocks, bunnies and pretzels. All moves start
/// together, and each layer reports once for each cell, be it empty or not.
class WaterwayController : public Tracked {
public:
    /// The seconds of a step, and of its part in which the end of an open way swallows what it holds.
    static constexpr float MOVING_SPEED = 0.35f, SINKING_TIME = MOVING_SPEED * 0.3f;

    /// Called back when a step moves nothing.
    void Init(Callback<> inCallback) { _checkObjectStepFunc = std::move(inCallback); }

    /// One step. It ends in `FacilityManager::OnFacilityWorked`.
    void Proccess();
    /// From a layer of `EInGameLayerType`.
    void OnObjectMoved(int inType);

    /// Some ways flow only in the rain.
    bool HasFlowableWaterway() const;
    bool HasFlowableWaterway(int inRemainTurn) const;
    /// The cells of those that flow now.
    int GetAllFlowingBlockCount() const;

private:
    void CirculateBlocks(const std::vector<int>& inPath);
    void FlowBlocks(const std::vector<int>& inPath);
    void Flow(int inSrcIndex, int inDstIndex);
    void SinkRiseBlock(int inSinkingIndex, int inRisingIndex);
    void OnLayerMoveComplete();

    Callback<> _checkObjectStepFunc;
    int _flowingObjectCount = 0;
    /// By the layer.
    std::array<int, EInGameLayerType::OBSTACLE + 1> _movedCount = {};
    std::vector<int> _updatedIndice;
};
