#pragma once
#include "base/Event.h"
#include "engine/Routine.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/sliding/BlockSlidingVelocity.h"

class Block;

/// Moves its block from cell to cell. At each cell it passes on without a stop, lands, waits, or stops on
/// request; each cell that it leaves asks for the next block.
class BlockSlider {
public:
    explicit BlockSlider(Block& inBlock) : _block(inBlock) {}
    void Clear();

    /// Nothing while it slides.
    void Slide(int inFrom, int inTo, float inSpeed);
    /// At the next cell, which the callbacks get.
    void Stop(Callback<int> onStopped);
    /// Every frame while it slides.
    void AdvanceTime(float inDelta);
    /// Every frame while the block waits for its way to clear.
    void AdvanceTimeForWating();

    bool IsSliding() const { return _isSliding; }
    /// The cell that it is leaving and the one it is heading for; -1 before the first slide.
    int OldIndex() const { return _curIndex; }
    int DstIndex() const { return _dstIndex; }
    bool IsEnteringWarp() const { return _moveToWarp; }
    /// It has left that cell to the side or by a warp during this move, and has come round to it again.
    bool HasComeRoundTo(int inIndex) const;
    /// Of `EDirection`; the last one, at rest.
    int MovingDirection() const { return _movingDirection; }
    float GetVelocity() const { return _velocity.Speed(); }

    /// Seconds until it starts to move.
    float SkipSlideTimer = 0;

private:
    void OnFirstMove();
    /// Whether the cell is reached.
    bool UpdatePosition(float inDelta);
    void OnArrived();
    void PassOn(int inDstIndex, int inDirection);
    void AskForNextBlock(bool isKeepingPace) const;
    bool EnterWarp();
    void NoteBend();
    bool IsEnteringBoard() const;
    void SlideComplete(bool isWating);
    void OnStoppedBlock();
    void PlaceOnCell() const;
    Routine Co_SlowDown();

    Block& _block;
    BlockSlidingVelocity _velocity;
    int _curIndex = -1, _dstIndex = -1;
    int _movingDirection = EDirection::NONE;
    bool _isSliding = false;
    bool _isFirstMove = false;
    bool _moveToWarp = false;
    bool _stopRequired = false;
    /// The cells that it has left to the side or by a warp, and the move in which it did.
    CellSet _bends;
    int _bendsTurn = -1;
    RoutineHandle _slowDownRoutine;
    Event<int> _onStopped;
};
