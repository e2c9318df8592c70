#pragma once
#include "tools/editor/board/MTWarpController.h"

/// Pretzels and walls on the editor's board. An area is the side of the cell that was clicked.
class MTBoardObstacleHandler {
public:
    explicit MTBoardObstacleHandler(std::vector<Ref<MTObstacleCell>> inCells) : _cells(std::move(inCells)) {}

    void SetObstacleAt(int inIndex, int inType, int inTouchedArea);
    /// Puts the wall up, or takes it down.
    void SetStickAt(int inIndex, int inType, int inTouchedArea);
    /// Obstacles have no panel.
    void ModifyAt(int /*inIndex*/) {}
    /// From the level record.
    void UpdateObstacle();
    void Clear() { _cells.clear(); }

private:
    void ShowStick(int a, int b, bool isVisible);

    std::vector<Ref<MTObstacleCell>> _cells;
};

/// The bears' signs, and the warps.
class MTBoardTriggerHandler {
public:
    explicit MTBoardTriggerHandler(const std::vector<Ref<MTTriggerCell>>& inCells)
        : _cells(inCells), _warpController(inCells)
    {
    }

    void SetTriggerAt(int inIndex, int inType, int inTouchedArea);
    void ModifyAt(int inIndex, int inDirection);
    /// From the level record.
    void UpdateTrigger();
    void Clear();
    const MTWarpController& Warps() const { return _warpController; }

private:
    std::vector<Ref<MTTriggerCell>> _cells;
    MTWarpController _warpController;
};
