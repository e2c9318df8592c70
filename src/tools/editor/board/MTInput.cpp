/*
 * Turns the mouse and the keys into what the editor acts on: a board position with its button, a
 * double click, the side of a cell, a chosen digit or a change of stage. Each frame the first
 * mouse event that is due goes to its handler, and all handlers of both buttons share one
 * remembered position. A position is reported when the pointer comes to it and then held back
 * until the pointer moves on or the memory is cleared.
 */
#include "tools/editor/board/MTInput.h"
#include "base/Log.h"
#include "engine/Clock.h"
#include "engine/colliders/Collider.h"
#include "engine/draw/Camera.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "tools/editor/Editor.h"
#include "tools/editor/MTField.h"
#include "tools/editor/MTMenuTab.h"
#include "tools/editor/MTTabKeyManager.h"

namespace {
Vec2 InWorld(Vec2 inPixel)
{
    return Camera::Main()->ScreenToWorld(inPixel).XY();
}

int IndexAt(Vec2 inPoint)
{
    using namespace GameConfig;
    constexpr int COLUMNS = DEFAULT_COL_BLOCK_COUNT, ROWS = DEFAULT_ROW_BLOCK_COUNT;
    constexpr int DELTA = IndexUtil::PLANT_INDEX_DELTA;
    // The far border of the last row and column belongs to them.
    const int row = std::min(int((START_POS_Y - inPoint.y + BLOCK_HALF_HEIGHT) / BLOCK_HEIGHT), ROWS - 1);
    const int column = std::min(int((inPoint.x - LEFT_EDGE_POS_X) / BLOCK_WIDTH), COLUMNS - 1);
    // Outside the board, the nearest border cell's index is raised by a multiple of DELTA: 1 for
    // above, 2 right, 3 below, 4 left. Left of row 2 gives 2 * COLUMNS + 4 * DELTA. The sides are
    // tested first, so a corner counts as left or right.
    return inPoint.x < LEFT_EDGE_POS_X     ? row * COLUMNS + 4 * DELTA
           : inPoint.x > RIGHT_EDGE_POS_X  ? (row + 1) * COLUMNS - 1 + 2 * DELTA
           : inPoint.y > TOP_EDGE_POS_Y    ? column + DELTA
           : inPoint.y < BOTTOM_EDGE_POS_Y ? column + COLUMNS * (ROWS - 1) + 3 * DELTA
                                           : Coordinate::ToIndex(inPoint);
}
} // namespace

// ---- The mouse

MTTouchInfo MTTouchController::Detect()
{
    const struct {
        bool isDue, isLeft;
        MTTouchInfo (MTTouchController::*read)(Vec2);
    } branches[] = {{Input::IsPointerPressed(), true, &MTTouchController::TouchBegan},
                    {Input::IsPointerHeld(), true, &MTTouchController::TouchMoved},
                    {Input::IsPointerReleased(), true, &MTTouchController::TouchEnded},
                    {Input::IsPressed(EKey::MOUSE_RIGHT), false, &MTTouchController::TouchBegan},
                    {Input::IsHeld(EKey::MOUSE_RIGHT), false, &MTTouchController::TouchMoved},
                    {Input::IsReleased(EKey::MOUSE_RIGHT), false, &MTTouchController::TouchEnded}};
    const Vec2 position = Input::PointerPosition();
    if (Input::Wheel() != 0 && CheckTouch(position))
        Log::Info(Input::Wheel() > 0 ? "up" : "down");
    // The first due entry wins: left before right, and a press before a hold in the same frame.
    // Off the board the handler is not run at all, so a release there leaves the remembered
    // position as it was.
    for (const auto& branch : branches)
        if (branch.isDue)
            return {CheckTouch(position) ? (this->*branch.read)(position).index : -1, branch.isLeft};
    if (Input::IsReleased(EKey::MOUSE_MIDDLE) && CheckTouch(position))
        Log::Info("Wheel");
    return {};
}

bool MTTouchController::CheckTouch(Vec2 inPosition)
{
    return std::ranges::any_of(Collider::AllAt(InWorld(inPosition)),
                               [](const auto& each) { return each->sceneObject().Tag() == "BoardCell"; });
}

// The last press may have ended beside the board, where nobody saw it.
MTTouchInfo MTTouchController::TouchBegan(Vec2 inPosition)
{
    Clear();
    const int index = GetTouchedIndex(inPosition);
    if (index >= 0) {
        // Presses on one cell at 10.0 and 10.2 seconds make a double click, and a third at 10.4
        // makes another, since each press renews the time. The button does not matter. The
        // starting value of the time keeps a press at time 0 from counting.
        const double now = Clock::Unscaled();
        const bool isQuick = now - std::exchange(_lastClickTime, now) < doubleclickDurationThreshold;
        _isDoubleClick = std::exchange(_clickedIndex, index) == index && isQuick;
    }
    return {index};
}

// The cells that a drag comes to are painted, however it began.
MTTouchInfo MTTouchController::TouchMoved(Vec2 inPosition)
{
    const int index = GetTouchedIndex(inPosition);
    // Holding still keeps the double click; reaching another cell ends it.
    _isDoubleClick &= index < 0;
    return {index};
}

MTTouchInfo MTTouchController::TouchEnded(Vec2 /*inPosition*/)
{
    Clear();
    return {};
}

int MTTouchController::GetTouchedIndex(Vec2 inPosition)
{
    const Vec2 point = InWorld(inPosition);
    const int index = IndexAt(point);
    // This also skips the touched side, which therefore stays as it was when the pointer came to
    // the cell.
    if (index == _touchedIndex)
        return -1;
    SetTouchedArea(index, point);
    return _touchedIndex = index;
}

void MTTouchController::SetTouchedArea(int inIndex, Vec2 inWorldPosition)
{
    const Vec2 offset = inWorldPosition - Coordinate::ToBlockPosition(inIndex);
    // The larger offset from the centre decides: (-30, 10) is left. Equal offsets count as top or
    // bottom.
    if (std::abs(offset.x) > std::abs(offset.y))
        _touchedArea = offset.x < 0 ? EDirection::LEFT : EDirection::RIGHT;
    else
        _touchedArea = offset.y < 0 ? EDirection::BOTTOM : EDirection::TOP;
}

// ---- The keys

// A digit that is typed into a field is meant for that.
void MTInputKeyController::Detect()
{
    // The digit stays chosen until Clear or the tab key. If several are released in one frame, the
    // highest wins.
    for (const EKey digit : {EKey::DIGIT_1, EKey::DIGIT_2, EKey::DIGIT_3, EKey::DIGIT_4, EKey::DIGIT_5})
        if (Input::IsReleased(digit) && !MTField::IsTyping())
            _inputKey = digit;
    if (Input::IsPressed(EKey::TAB)) {
        MTTabKeyManager::It().Tab(Input::IsHeld(EKey::LEFT_SHIFT));
        Clear();
    }
    if (Input::IsReleased(EKey::PAGE_DOWN))
        LoadPreviousStage();
    else if (Input::IsReleased(EKey::PAGE_UP))
        LoadNextStage();
}

void MTInputKeyController::LoadPreviousStage()
{
    Editor::Menu().OnLoadPrevStageBtnClicked();
}

void MTInputKeyController::LoadNextStage()
{
    Editor::Menu().OnLoadNextStageBtnClicked();
}
