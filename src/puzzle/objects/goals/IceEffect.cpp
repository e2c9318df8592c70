/*
 * Plays the cracks, breaks and glints of ice with effects borrowed from a pool. For a hit, the
 * effector fetches an effect, places it and wraps the caller's callback so that the effect goes
 * back when its animation ends. A separate routine sends a glint across the board at intervals,
 * and each cell of it is a delayed call with an effect of its own.
 */
#include "puzzle/objects/goals/IceEffect.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"

COMPONENT(IceEffect);

void IceEffect::Fields(FieldList& f)
{
    f("before", _mainImage)("after", _nextLevelImage);
}

namespace {
/// By the level before the hit; thicker ice cracks like the last of them.
constexpr const char* BREAKS[] = {"FX1_blockwall2_ice_explode1", "FX1_blockwall2_ice_explode2",
                                  "FX1_blockwall2_ice_explode3"};

bool HasIceAt(int inIndex)
{
    return EBoardTileTypeUtil::IsIceTile(BoardTileManager::It().GetTypeAt(inIndex));
}
} // namespace

void IceEffect::Display(int inIndex, int inOldType, int inNewType, Callback<> inCallback,
                        Callback<> onTriggered)
{
    // Counts from zero, so the old type must be at least ICE_LV_1. Level 1 gives 0 and the first
    // break; level 5 gives 4, which the min below holds at 2, the last entry of BREAKS.
    const size_t below = inOldType - EBoardTileType::ICE_LV_1;
    StageSound::Play(below == 0 ? "Block_Ice_Remove" : "Block_Snow_Remove");
    transform().SetLocalPosition(Coordinate::ToBlockPosition(inIndex));
    BoardTilePainter::SetSprite(*_mainImage, inOldType);
    BoardTilePainter::SetSprite(*_nextLevelImage, inNewType);
    Play(BREAKS[std::min(below, std::size(BREAKS) - 1)], std::move(inCallback), std::move(onTriggered));
}

void IceEffect::DisplayIdle(int inIndex, Callback<> inCallback)
{
    transform().SetLocalPosition(Coordinate::ToBlockPosition(inIndex));
    Play("FX1_blockwall2_ice_idle1", std::move(inCallback));
}

void IceEffect::DisplayForCaching(Callback<> inCallback)
{
    transform().SetLocalPosition({5000, 5000, -1000});
    Play(BREAKS[0], std::move(inCallback));
}

// ---- All of them

Ref<IceEffect> IceEffector::Display(int inIndex, int inOldType, int inNewType, Callback<> inCallback,
                                    Callback<> onTriggered)
{
    const auto effect = InGameObjectPoolManager::It().IceEffects.Get(_container);
    effect->Display(inIndex, inOldType, inNewType, PushAtEnd(effect, std::move(inCallback)),
                    std::move(onTriggered));
    return effect;
}

// The effect is pushed back before the caller's callback runs, so it must not be used from there
// on.
Callback<> IceEffector::PushAtEnd(Ref<IceEffect> inEffect, Callback<> inCallback)
{
    return {this, [=] {
                InGameObjectPoolManager::It().IceEffects.Push(inEffect);
                inCallback();
            }};
}

Routine IceEffector::Co_DisplayIdle()
{
    // The wait comes before the test, so the first glint is TIME_FOR_IDLE seconds after the start.
    // Once a test finds no ice the routine ends for good, and ice that came later would need it
    // started again.
    for (;;) {
        co_await Seconds{TIME_FOR_IDLE};
        if (!BoardTileManager::It().HasIceTile())
            co_return;
        DisplayIdleFlowEffect();
    }
}

void IceEffector::DisplayIdleFlowEffect()
{
    // The delay grows with row plus column, so the cells of one diagonal glint together. Row 2,
    // column 3 waits 5 * 0.2 = 1 second.
    for (int index = 0; index < CELL_COUNT; ++index)
        if (HasIceAt(index))
            FadeBlockAfterDelay(index,
                                float(index / COLUMN_COUNT + index % COLUMN_COUNT) * IDLE_EFFECT_DELAY);
}

void IceEffector::FadeBlockAfterDelay(int inIndex, float inDelay)
{
    StageRun::Later(inDelay, {this, [=, this] {
                                  // The ice may have broken during the delay, so it is looked up
                                  // again, and an effect leaves the pool only when it will play.
                                  if (!HasIceAt(inIndex))
                                      return;
                                  const auto effect =
                                      InGameObjectPoolManager::It().IceEffects.Get(_container);
                                  effect->DisplayIdle(inIndex, PushAtEnd(effect));
                              }});
}
