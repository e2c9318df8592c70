/*
 * Takes one bunny through its states, where the end of a motion or a delay leads to the next step.
 * A run goes from HideAndEscape to EscapeTo, then through KeepEscaping for each further cell, and
 * ends in Settle, which shows the bunny, leaves it hidden or has it caught. A catch can come in
 * the middle of this, so the steps that arrive late check for CAPTURED first. Once caught, it
 * plays its way to the panel and is pooled there.
 */
#include "puzzle/objects/goals/BushBunnyObject.h"
#include "engine/draw/SpriteRenderer.h"
#include "foundation/settings/SortingLayerName.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/EBlockAnimationType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/level/StageData.h"
#include "puzzle/objects/goals/BushBunnyController.h"
#include "puzzle/objects/goals/GoalFlight.h"
#include "puzzle/presentation/animation/AnimationObject.h"
#include "puzzle/presentation/animation/BlockPainter.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/MissionBlockManager.h"
#include "puzzle/session/StageSound.h"

COMPONENT(BushBunnyObject);

void BushBunnyObject::Fields(FieldList& f)
{
    f("bunny", _animationHandler)("mask", _bunnyMask);
}

using enum EBushBunnyStatus;

namespace {
BushBunnyController& Bunnies()
{
    return *MissionBlockManager::It().BushBunnyController();
}

int BlockTypeAt(int inIndex)
{
    return LayerManager::It().BlockLayer->GetBlockTypeAt(inIndex);
}

void AnimateBush(int inIndex, int inAnimationType)
{
    if (const Ref<Block> bush = LayerManager::It().BlockLayer->GetBlockAt(inIndex))
        bush->AnimateBlock(inAnimationType);
}
} // namespace

void BushBunnyObject::Init(int inIndex)
{
    NextIndexToHide = _appearedTurn = -1;
    _wayToHide.clear();
    // Must come before SetIdle1Status, which does nothing for a captured bunny: one from the pool
    // may still be CAPTURED from its last use.
    Status = IDLE;
    PlaceAt(inIndex);
    GoalFlight::SetSortingLayer(sceneObject(), SortingLayerName::DEFAULT);
    BlockPainter::DrawSpriteByName(_bunnyMask, "blocks_211_mask");
    SetIdle1Status();
    sceneObject().SetActive(StageDataManager::It().StageData.GetBlockDataAt(inIndex) ==
                            EBlockType::BUSH_LV_1);
}

void BushBunnyObject::PlaceAt(int inIndex)
{
    Index = inIndex;
    transform().SetLocalPosition({Coordinate::ToBlockPosition(inIndex), -1});
}

void BushBunnyObject::Animate(std::string_view inStateName, Callback<> onComplete, Callback<> onTriggered)
{
    _animationHandler->Play(inStateName, std::move(onComplete), std::move(onTriggered));
}

void BushBunnyObject::Appear()
{
    if (IsCaptured())
        return;
    sceneObject().SetActive(true);
    Status = APPEARING;
    // HideAndEscape compares this with the current turn: a bunny that came out in turn 7 doesn't
    // run while UsedTurn is 7.
    _appearedTurn = MissionManager::It().UsedTurn;
    if (BlockTypeAt(Index) == EBlockType::BUSH_LV_1)
        Animate("FX1_Bunny_0_Appear", {this, &BushBunnyObject::SetIdle1Status});
    StageSound::Play("Block_Grass_RabbitAppear");
}

void BushBunnyObject::SetIdle1Status()
{
    // This also arrives as the end of an earlier motion. Playing idle then would disturb the
    // Remove motion, whose end starts the flight.
    if (IsCaptured())
        return;
    Animate("FX1_Bunny_0_Idle_1");
    Status = IDLE;
}

// Not in the middle of another motion, whose end somebody waits for.
void BushBunnyObject::AnimateIdle2()
{
    if (Status != IDLE)
        return;
    AnimateBush(Index, EBlockAnimationType::SHAKE_IDLE);
    // Status stays IDLE during the fidget, so a run can still begin in the middle of it.
    Animate("FX1_Bunny_0_shake_idle", {this, &BushBunnyObject::SetIdle1Status});
}

// ---- Running

void BushBunnyObject::HideAndEscape(const std::vector<int>& inRemovingIndice)
{
    if (_appearedTurn == MissionManager::It().UsedTurn || Status != IDLE)
        return;
    NextIndexToHide = -1;
    _wayToHide = Bunnies().FindWayToHide(Index, inRemovingIndice);
    if (!MoveMore())
        return;
    // Reserves the first cell before the motion starts, so that the next bunny in the loop of
    // TryToEscape can't choose it. A second cell is not reserved until it is taken in its turn.
    TakeNextIndex();
    AnimateBush(Index, EBlockAnimationType::DISAPPEAR);
    Status = HIDING;
    Animate("FX1_Bunny_0_Disappear", {this, [this] { EscapeTo(NextIndexToHide); }});
    StageSound::Play("Block_Grass_RabbitHide");
}

void BushBunnyObject::TakeNextIndex()
{
    // Needs a way that isn't empty; both callers ask MoveMore first.
    NextIndexToHide = _wayToHide.front();
    _wayToHide.erase(_wayToHide.begin());
}

void BushBunnyObject::EscapeTo(int inIndex)
{
    if (IsCaptured())
        return;
    sceneObject().SetActive(false);
    Status = ESCAPE;
    Bunnies().MoveBunny(*this, inIndex);
}

void BushBunnyObject::KeepEscaping()
{
    // For a captured bunny Settle returns at once, so the run simply ends here.
    if (IsCaptured() || !MoveMore())
        return Settle();
    TakeNextIndex();
    EscapeTo(NextIndexToHide);
}

void BushBunnyObject::Settle()
{
    if (IsCaptured())
        return;
    Status = SETTLE;
    // Gives up the reserved cell, which matters when the way was barred and the bunny never got
    // there.
    NextIndexToHide = -1;
    const int bush = BlockTypeAt(Index);
    // The bush may have gone before the bunny came to rest; with no leaves to hide it, it is
    // caught.
    if (!EBlockTypeUtil::IsBushBlock(bush))
        return Bunnies().CatchBunny(Index);
    // In a thicker bush it stays inactive and keeps the status SETTLE until Appear is called.
    if (bush != EBlockType::BUSH_LV_1)
        return AnimateBush(Index, EBlockAnimationType::SHAKE);
    AnimateBush(Index, EBlockAnimationType::APPEAR);
    Appear();
}

// ---- Caught

void BushBunnyObject::OnCatched()
{
    // A bunny that was hidden or on the run is inactive and has to be shown for its flight.
    sceneObject().SetActive(true);
    Status = CAPTURED;
    // The goal counts now, while the panel is brought up to date on landing, in
    // GoalFlight::ToMissionUI.
    MissionManager::It().UpdateMission(EBlockType::BUSH_BUNNY, EPanelUpdate::BY_CALLER);
    // From here on it hangs below the effect layer, which is why the controller's Clear takes
    // bunnies back from there as well.
    sceneObject().SetParent(LayerManager::It().EffectLayer->sceneObject(), EKeep::LOCAL);
    transform().SetLocalPosition(Coordinate::ToBlockPosition(Index));
    StageSound::Play("Block_Grass_RabbitFind");
    StageSound::Play("Block_Grass_RabbitSurprise");
    Animate("FX1_Bunny_0_Remove", {this, &BushBunnyObject::FlyToMissionUI});
}

void BushBunnyObject::FlyToMissionUI()
{
    constexpr float SECONDS = 0.8f;
    Animate("FX1_Bunny_0_Move");
    GoalFlight::ToMissionUI(sceneObject(), Index, EBlockType::BUSH_BUNNY, SECONDS,
                            {this, &BushBunnyObject::OnMovedToUI});
}

void BushBunnyObject::OnMovedToUI()
{
    StageSound::Play("Mission_Block_Rabbit");
    Animate("FX1_Bunny_0_Settle", {&Bunnies(), [this] { Bunnies().PushBunnyObject(*this); }});
}
