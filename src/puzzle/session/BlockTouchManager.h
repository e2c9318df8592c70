#pragma once
#include "engine/Geometry.h"

class Block;

enum class ETouchResult {
    NOT_DEFINED = -1,
    NONE = 0,
    /// The block at `PrevTouchIndex` with that at `CurrTouchIndex`.
    SWAP = 1,
    /// A tap on `CurrTouchIndex`.
    TOUCH = 2,
    /// The robot cleaner is aimed at `DragPos`, and let go there.
    DRAG = 3,
    DRAG_END = 4,
};

/// Turns the touches of a frame into what the player wants of the board. Touch works while blocks fall. A
/// result stays until the driver clears it.
class BlockTouchManager {
public:
    static BlockTouchManager& It();

    void Init();
    /// Nothing while the cleaner is being aimed.
    void Clear();

    /// Every frame in which the board may be touched.
    ETouchResult Detect();
    bool CheckTouchable() const;
    /// After the coming move the board needs to be left alone.
    bool TouchBlockRequiredNextTurn() const;

    void ClearCleanerData();
    /// The cleaner that is being aimed slides away.
    void ClearDraggingCleaner(const Block& inBlock);

    int PrevTouchIndex() const { return _prevTouchIndex; }
    int CurrTouchIndex() const { return _currTouchIndex; }
    Vec2 DragPos() const { return _dragPoint; }
    bool IsShootingCleaner() const { return _isShootingCleaner; }
    /// The last block under the finger.
    Ref<Block> TouchedBlock() const { return _touchedBlock; }

    /// Switched by the driver.
    bool IsTouchable = false;

    // ---- What `Detect` does with a finger; the automatic player does it too. In pixels of the screen.

    void OnTouchBegan(Vec2 inPosition);
    ETouchResult OnTouchMoved(Vec2 inPosition);
    ETouchResult OnTouchEnded(Vec2 inPosition);
    ETouchResult GetTouchResult() const;

private:
    bool CheckTouchOnDrag(Vec2 inPoint);
    void SetCurrTouchIndex(Vec2 inPoint);

    /// In board units.
    Vec2 _prevPoint, _dragPoint;
    int _currTouchIndex = -1, _prevTouchIndex = -1;
    Ref<Block> _touchedBlock;
    bool _isShootingCleaner = false;
};
