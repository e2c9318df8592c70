#pragma once
#include "engine/Geometry.h"
#include "engine/input/Input.h"

struct MTTouchInfo {
    /// A cell, a position outside the board, or -1.
    int index = -1;
    bool isLeft = true;
};

/// Reads the mouse over the editor's board. A button that is held acts once on each cell that it comes to.
class MTTouchController {
public:
    static constexpr double doubleclickDurationThreshold = 0.3;

    /// Once a frame. Positions are pixels of the screen.
    MTTouchInfo Detect();
    static bool CheckTouch(Vec2 inPosition);
    MTTouchInfo TouchBegan(Vec2 inPosition);
    MTTouchInfo TouchMoved(Vec2 inPosition);
    MTTouchInfo TouchEnded(Vec2 inPosition);
    /// -1 as long as the pointer is on the cell that was given last.
    int GetTouchedIndex(Vec2 inPosition);
    void SetTouchedArea(int inIndex, Vec2 inWorldPosition);
    void Clear() { _touchedIndex = -1; }

    /// The side of the cell that was nearest to the pointer, as a direction.
    int TouchedArea() const { return _touchedArea; }
    /// Both on the same cell.
    bool IsDoubleClick() const { return _isDoubleClick; }

private:
    int _touchedIndex = -1, _clickedIndex = -1, _touchedArea = 0;
    bool _isDoubleClick = false;
    double _lastClickTime = -doubleclickDurationThreshold;
};

/// Reads the editor's keys, but for F5.
class MTInputKeyController {
public:
    /// Once a frame.
    void Detect();
    void Clear() { _inputKey = EKey::NONE; }
    /// The digit that was released last.
    EKey InputKey() const { return _inputKey; }

    static void LoadPreviousStage();
    static void LoadNextStage();

private:
    EKey _inputKey = EKey::NONE;
};
