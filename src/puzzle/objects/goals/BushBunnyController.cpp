/*
 * Keeps the list of bunnies still to be caught and decides which cells they may run to. Init takes
 * them from the pool and registers the idle callback; CatchBunny drops them from the list and ends
 * that callback with the last one. A run passes back and forth: TryToEscape starts it, the bunny
 * asks FindWayToHide, then MoveBunny and the bunny's KeepEscaping take turns cell by cell until
 * Settle. Index and NextIndexToHide of the bunnies are what the choice of a free bush rests on.
 */
#include "puzzle/objects/goals/BushBunnyController.h"
#include "base/Lists.h"
#include "foundation/helpers/RandomUtil.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/EBlockAnimationType.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/MissionObjectData.h"
#include "puzzle/level/StageData.h"
#include "puzzle/objects/goals/BushBunnyHidingPosFinder.h"
#include "puzzle/objects/goals/BushBunnyObject.h"
#include "puzzle/objects/water/Drift.h"
#include "puzzle/objects/water/WaterwayController.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/session/InGamePassedTimeManager.h"
#include "puzzle/session/StageRun.h"

namespace {
BlockLayer& Layer()
{
    return *LayerManager::It().BlockLayer;
}

// An empty cell and a bush in the middle of its removal both count as no bush.
bool HasStandingBushAt(int inIndex)
{
    const Ref<Block> block = Layer().GetBlockAt(inIndex);
    return block && EBlockTypeUtil::IsBushBlock(block->Type) && !block->IsRemoving;
}

std::vector<int> DrawBushes(int inCount)
{
    std::vector<int> bushes, drawn;
    for (int index = 0; index < CELL_COUNT; ++index)
        if (EBlockTypeUtil::IsBushBlock(StageDataManager::It().StageData.GetBlockDataAt(index)))
            bushes.push_back(index);
    // Draws without repetition and stops when the bushes run out: asked for 5 with 3 bushes it
    // returns 3.
    while (int(drawn.size()) < inCount && !bushes.empty())
        drawn.push_back(RandomUtil::RemoveOneItemByRandom(bushes));
    return drawn;
}
} // namespace

void BushBunnyController::Init(const BushBunnyData& inData)
{
    _initialBunnyIndice = inData.IsRandomSetting ? DrawBushes(inData.BunnyCount) : inData.BunnyIndice;
    for (int index : _initialBunnyIndice)
        _bunnies.emplace_back(InGameObjectPoolManager::It().Bunnies.Get(Layer().sceneObject()))->Init(index);
    InGamePassedTimeManager::It().AddInteractedCallback(
        IDLE_2_ANIMATION_TIME, {this, &BushBunnyController::OnIdle2AnimationRequired});
}

// Takes back all bunnies, also those that are on their way to the panel.
void BushBunnyController::Clear(bool isRestart)
{
    _initialBunnyIndice.clear();
    _bunnies.clear();
    auto& pool = InGameObjectPoolManager::It().Bunnies;
    if (LayerManager::It().BlockLayer) {
        pool.TakeBack(Layer().sceneObject());
        pool.TakeBack(LayerManager::It().EffectLayer->sceneObject());
    }
    if (!isRestart)
        pool.Release();
}

Ref<BushBunnyObject> BushBunnyController::GetBunnyAt(int inIndex) const
{
    for (const Ref<BushBunnyObject>& bunny : _bunnies)
        if (bunny->Index == inIndex)
            return bunny;
    return nullptr;
}

std::vector<Ref<BushBunnyObject>> BushBunnyController::GetVisibleBunnies() const
{
    // A copy, since OnIdle2AnimationRequired takes its choice out of the result and must not take
    // that bunny out of _bunnies.
    auto visible = _bunnies;
    std::erase_if(visible, [](const auto& bunny) {
        return Layer().GetBlockTypeAt(bunny->Index) != EBlockType::BUSH_LV_1;
    });
    return visible;
}

void BushBunnyController::MakeBunnyAppearAt(int inIndex)
{
    if (const Ref<BushBunnyObject> bunny = GetBunnyAt(inIndex))
        bunny->Appear();
}

void BushBunnyController::CatchBunny(int inIndex)
{
    // Loops in case several bunnies have the same Index. Each is erased before OnCatched; if it
    // stayed in the list, GetBunnyAt would find it again and the loop would not end.
    while (const Ref<BushBunnyObject> bunny = GetBunnyAt(inIndex)) {
        std::erase(_bunnies, bunny);
        bunny->OnCatched();
        if (_bunnies.empty())
            InGamePassedTimeManager::It().DeleteInteractedCallback(
                IDLE_2_ANIMATION_TIME, {this, &BushBunnyController::OnIdle2AnimationRequired});
    }
}

void BushBunnyController::PushBunnyObject(BushBunnyObject& inObj)
{
    InGameObjectPoolManager::It().Bunnies.Push(inObj);
}

void BushBunnyController::OnIdle2AnimationRequired()
{
    if (auto visible = GetVisibleBunnies(); !visible.empty())
        RandomUtil::RemoveOneItemByRandom(visible)->AnimateIdle2();
}

// ---- Running

void BushBunnyController::TryToEscape(const std::vector<int>& inRemovingIndice)
{
    for (const Ref<BushBunnyObject>& bunny : GetVisibleBunnies())
        bunny->HideAndEscape(inRemovingIndice);
}

bool BushBunnyController::CanBunnyHideAt(int inIndex) const
{
    // The asking bunny's own cell is refused too, as its Index is in the list.
    return HasStandingBushAt(inIndex) && std::ranges::none_of(_bunnies, [=](const auto& bunny) {
               return bunny->Index == inIndex || bunny->NextIndexToHide == inIndex;
           });
}

std::vector<int> BushBunnyController::FindWayToHide(int inIndex,
                                                    const std::vector<int>& inExcludeIndice) const
{
    return BushBunnyHidingPosFinder::Find(
        inIndex, [&](int index) { return !Lists::Has(inExcludeIndice, index) && CanBunnyHideAt(index); });
}

bool BushBunnyController::HasRunningBunny() const
{
    using enum EBushBunnyStatus;
    // Bunnies that settle or appear have come to rest in a cell and don't count.
    return std::ranges::any_of(
        _bunnies, [](const auto& bunny) { return bunny->Status == HIDING || bunny->Status == ESCAPE; });
}

void BushBunnyController::Flow(const std::vector<int>& inWay, bool isCircular)
{
    using Ways = WaterwayController;
    for (const Ref<BushBunnyObject>& bunny : _bunnies) {
        // Goes by bunny, not by cell, so each moves one step at most. On the way {4, 5, 6} a bunny
        // at 5 goes to 6 and one at 6 goes to 4. Index changes first, and the motion then heads
        // for the new cell.
        const auto at = std::ranges::find(inWay, bunny->Index);
        if (at == inWay.end())
            continue;
        const bool isAtEnd = at + 1 == inWay.end();
        bunny->Index = isAtEnd ? inWay.front() : at[1];
        // The step from the last cell of an open way to its first is no neighbour's step, so the
        // bunny sinks and rises instead of drifting across.
        if (isAtEnd && !isCircular)
            Drift::SinkRise(bunny, bunny->Index, Ways::SINKING_TIME, {});
        else
            Drift::Flow(bunny, {Coordinate::ToBlockPosition(bunny->Index), Drift::DEPTH}, Ways::MOVING_SPEED,
                        {});
    }
}

// The wait is the stage's: the bunny itself is inactive.
void BushBunnyController::MoveBunny(BushBunnyObject& inTarget, int inTo)
{
    // Asked again at each step: only the next cell is reserved, and the board may have changed
    // since the way was found. A barred bunny settles at its old Index.
    if (!HasStandingBushAt(inTo) || HasBunnyAt(inTo))
        return inTarget.Settle();
    inTarget.PlaceAt(inTo);
    // Shakes only a bush that is passed through, since Settle picks the motion of the last one. On
    // the way {12, 13} bush 12 shakes; 0.1 seconds later the move to 13 leaves no cells, and 13
    // waits for Settle.
    if (inTarget.MoveMore())
        Layer().GetBlockAt(inTo)->AnimateBlock(EBlockAnimationType::SHAKE);
    StageRun::Later(ESCAPE_DELAY_TIME, {&inTarget, &BushBunnyObject::KeepEscaping});
}
