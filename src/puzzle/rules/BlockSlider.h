#pragma once
#include "base/Event.h"
#include "engine/Routine.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/rules/BlockSlidingVelocity.h"

class Block;

/// Moves its block from cell to cell. At each cell it passes on without a stop, lands, waits, or stops on
/// request; each cell that it leaves asks for the next block.
class BlockSlider : public Tracked {
public:
    explicit BlockSlider(Block& inBlock) : _block(inBlock) {}
    void Clear();

    /// Nothing while it slides.
    void Slide(int inFrom, int inTo, float inSpeed);
    /// At the next cell.
    void Stop(Callback<int> onStopped, bool isByRemoval);
    /// Every frame while it slides.
    void AdvanceTime(float inDelta);
    /// Every frame while the block waits for its way to clear.
    void AdvanceTimeForWating();

    /// A block that was stopped to be removed still counts as sliding.
    bool IsSliding() const { return _isSliding; }
    /// The cell that it is leaving and the one it is heading for; -1 at rest.
    int OldIndex() const { return _curIndex; }
    int DstIndex() const { return _dstIndex; }
    /// Of `EDirection`; the last one, at rest.
    int MovingDirection() const { return _movingDirection; }
    float GetVelocity() const { return _velocity.Speed(); }
    /// Held back by the block below.
    void UpdatePositionY(float inY);

    /// Seconds until it starts to move.
    float SkipSlideTimer = 0;

private:
    void OnFirstMove();
    /// Whether the cell is reached.
    bool UpdatePosition();
    void OnArrived();
    void PassOn(int inDstIndex, int inDirection);
    void SlideComplete(bool isWating);
    void OnStoppedBlock();
    bool CheckMoveToWarp();
    Routine Co_SlowDown();

    Block& _block;
    BlockSlidingVelocity _velocity;
    int _curIndex = -1, _dstIndex = -1;
    int _movingDirection = EDirection::NONE;
    bool _isSliding = false;
    bool _isFirstMove = false;
    bool _moveToWarp = false;
    bool _stopRequired = false;
    bool _isStoppedByBlockRemoval = false;
    RoutineHandle _slowDownRoutine;
    Event<int> _onStopped;
};
