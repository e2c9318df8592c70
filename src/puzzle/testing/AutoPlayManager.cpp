/*
 * Builds drags of five points and feeds them to the touch manager, one point a call. The first
 * call of a drag fills the points, and the next four read them, so the frame counter and the
 * points belong together. The try counter decides whether a drag follows a hint or is random.
 */
#include "puzzle/testing/AutoPlayManager.h"
#include "base/Random.h"
#include "engine/draw/Camera.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/TemplatePool.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/testing/InGameTesterTouchPointer.h"

namespace {
Vec2 ToScreen(Vec2 inPoint)
{
    return Camera::Main()->WorldToScreen(inPoint).XY();
}
Vec2 RandomWay(int inMost)
{
    return Vec2{Random::Float(-1, 1), Random::Float(-1, 1)} * float(Random::Int(1, inMost));
}

TemplatePool<InGameTesterTouchPointer>& Pointers()
{
    static TemplatePool<InGameTesterTouchPointer> pool{"Prefabs/Ingame/MapTool/InGameTesterTouchPointer"};
    return pool;
}

// Touches are kept in screen pixels but the pointer is placed in the world, so both ends are
// converted back.
void DisplayPointer(Vec2 inFrom, Vec2 inTo)
{
    const Vec2 from = Camera::Main()->ScreenToWorld(inFrom).XY(),
               to = Camera::Main()->ScreenToWorld(inTo).XY();
    Pointers().Get(LayerManager::It().EffectLayer->sceneObject(), from)->MoveTo(to.x, to.y, Pointers());
}
} // namespace

AutoPlayManager& AutoPlayManager::It()
{
    static AutoPlayManager manager;
    return manager;
}

// The reset also sets the frame to 0, so the first touch builds a new drag instead of going on
// with an old one.
void AutoPlayManager::Play()
{
    *this = {};
    Pointers().Preload(10);
    _isOn = true;
}

bool AutoPlayManager::IsPlaying() const
{
    return _isOn && GameConfig::INGAME_TESTER;
}

ETouchResult AutoPlayManager::GetAutoTouchResult()
{
    BlockTouchManager& touch = BlockTouchManager::It();
    ETouchResult result = ETouchResult::NOT_DEFINED;
    if (_frame == 0) {
        InitTouchPosition();
        DisplayPointer(_touches.front(), _touches.back());
        touch.OnTouchBegan(_touches.front());
    } else if (_frame < 4) {
        result = touch.OnTouchMoved(_touches[_frame]);
    } else if (touch.TouchedBlock()) {
        // When no block is held any more, the last frame sends nothing.
        result = touch.OnTouchEnded(_touches.back());
    }
    // The frame runs from 0 to 4; after the fifth touch it wraps and the drag is counted.
    if (++_frame == int(_touches.size())) {
        _frame = 0;
        ++_tryCount;
    }
    // A frame that brought no result of its own reports the touch manager's current one.
    return result == ETouchResult::NOT_DEFINED ? touch.GetTouchResult() : result;
}

void AutoPlayManager::InitTouchPosition()
{
    constexpr int MATCH_BY_HINT_TIME = 10, TOUCH_OUTSIDE_DELTA = 50;
    // Tries 0, 10, 20 ask for a hint. When there is none, the count goes up here and again at the
    // end of the random drag, so 12 comes after 10.
    if (_tryCount % MATCH_BY_HINT_TIME == 0) {
        if (InitTouchByHint())
            return;
        ++_tryCount;
    }
    // The drag may begin beside the board.
    const Vec2 first = Coordinate::ToBlockPosition(0), last = Coordinate::ToBlockPosition(CELL_COUNT - 1);
    // Cell 0 has the smaller x and the larger y, so the y range starts at the last cell.
    const Vec2 start = {
        float(Random::Int(int(first.x) - TOUCH_OUTSIDE_DELTA, int(last.x) + TOUCH_OUTSIDE_DELTA)),
        float(Random::Int(int(last.y) - TOUCH_OUTSIDE_DELTA, int(first.y) + TOUCH_OUTSIDE_DELTA))};
    // Only the first touch stays at the start. The other four share one point, at most 100 pixels
    // away on each axis.
    _touches.fill(ToScreen(start) + RandomWay(100));
    _touches.front() = ToScreen(start);
}

// On failure the touches are left as they were, and the caller fills them with a random drag.
bool AutoPlayManager::InitTouchByHint()
{
    HintFinder& finder = BlockBoardManager::It().HintFinder;
    if (!finder.FindHintBlocks(LiveBoard::It().GetCurrentBlockTypeStatus()))
        return false;
    const HintInfo& hint = finder.HintInfo();
    const Vec2 start = ToScreen(Coordinate::ToBlockPosition(hint.TargetIndex));
    if (hint.IsSpecialBlock) {
        _touches.fill(start + RandomWay(50));
        _touches.front() = start;
        return true;
    }
    const Vec2 way = ToScreen(Coordinate::ToBlockPosition(hint.IndexToSwap)) - start;
    // The touches lie at 0, 1/3, 2/3, 1 and 1 of the way: the target is reached on the fourth, and
    // the release happens on the same spot.
    for (int i = 0; i < 5; ++i)
        _touches[i] = start + way * (std::min(i, 3) / 3.0f);
    return true;
}
