/*
 * Sends collected blocks to drones, lets full drones fly and puts their items on the board. A
 * block is counted in UpdateData at once, while UpdateDrone follows after the animation and starts
 * the flight of a full drone. The flight leads through OnPutItemDown to Co_LandItem, which changes
 * the block once its cell has settled. The target cell is known first through _flyingDrones and
 * then through _landingIndice, so that IsFlyingDroneTarget holds until the item has landed.
 */
#include "puzzle/objects/DroneController.h"
#include "base/Lists.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/ObstacleLayer.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/objects/DroneObject.h"
#include "puzzle/presentation/animation/BlockAnimatorV2.h"
#include "puzzle/rules/UnslidableBlockManager.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/sliding/BlockSlidingManager.h"

void DroneController::Clear()
{
    // The list is emptied before the first Push, so _trails doesn't hold a trail that is already
    // back in the pool.
    for (const Ref<BlockAnimatorV2>& trail : std::exchange(_trails, {}))
        InGameObjectPoolManager::It().DroneTrails.Push(trail);
}

void DroneController::AddDroneObject(DroneObject& inDrone)
{
    _activeDrones.push_back(inDrone);
}

void DroneController::RemoveDroneObject(DroneObject& inDrone)
{
    // A drone can be in several lists at once: a full one stays in _activeDrones until a callback
    // of its flight takes it out. Where it is missing, erase does nothing.
    for (Drones* drones : {&_activeDrones, &_fullFilledDrones, &_flyingDrones})
        std::erase(*drones, Ref<DroneObject>(inDrone));
}

// ---- Collecting

Ref<DroneObject> DroneController::GetDroneByBlockType(int inType) const
{
    Ref<DroneObject> first;
    // Among the drones of this type with room left, the lowest Order wins, and on a tie the one
    // that was added earlier. Without such a drone the result is empty, and callers have to test
    // for that.
    for (const Ref<DroneObject>& drone : _activeDrones)
        if (drone->BlockType == inType && !drone->IsFull() && (!first || drone->Order < first->Order))
            first = drone;
    return first;
}

bool DroneController::Update(Block& inBlock, Callback<int> onCellFree)
{
    const Ref<DroneObject> drone = GetDroneByBlockType(inBlock.Type);
    if (!drone)
        return false;
    // Counting before the flight keeps blocks that are still in the air from being forgotten. If
    // one place is left, this block takes it, and the next block of the type gets another drone or
    // none.
    UpdateData(*drone, 1);
    // This is a copy of the list's entry, so it stays usable in the callback when _trails grows or
    // is emptied in the meantime.
    const auto trail =
        _trails.emplace_back(InGameObjectPoolManager::It().DroneTrails.Get(inBlock.sceneObject()));
    trail->Animate("FX1_DroneGaugeTrail_1");
    inBlock.FlyTo(Coordinate::ToBlockPosition(drone->Index), TIME_FOR_FLYING_NORMAL_BLOCK, trail,
                  {this, [=, this] {
                       std::erase(_trails, trail);
                       InGameObjectPoolManager::It().DroneTrails.Push(trail);
                       // The count itself was booked before the flight; this only brings the
                       // display up to it.
                       UpdateDrone(drone, 1);
                   }});
    // The cell is freed after a delay of its own, independent of the block's arrival. Its index is
    // copied now, because the block may have moved on by then.
    StageRun::Later(BlockLayer::SLIDING_DELAY_TIME_TO_MISSION_BLOCK,
                    {this, [=, index = inBlock.Index] { onCellFree(index); }});
    return true;
}

void DroneController::UpdateCreatingSpecalBlock(int inType)
{
    const Ref<DroneObject> drone = GetDroneByBlockType(inType);
    if (!drone)
        return;
    UpdateData(*drone, 1);
    // No block flies here, so a timer takes the place of the arrival that sets off UpdateDrone in
    // Update.
    StageRun::Later(TIME_FOR_FLYING_NORMAL_BLOCK + Block::JUMP_ANIMATION_TIME,
                    {this, [=, this] { UpdateDrone(drone, 1); }});
}

void DroneController::UpdateData(DroneObject& inDrone, int inCount)
{
    inDrone.Assign(inCount);
    if (!inDrone.IsFull())
        return;
    // Both callers pick a drone that still has room, so a drone enters this list only at the
    // moment it fills up.
    _fullFilledDrones.push_back(inDrone);
    ResetOrder(inDrone.BlockType);
}

void DroneController::ResetOrder(int inType)
{
    // The comparison counts as 1 or 0, so only drones of this type move up. The full one is still
    // in the list and moves too: 0, 1, 2 become -1, 0, 1. Its low Order does no harm, since
    // GetDroneByBlockType skips full drones.
    for (const Ref<DroneObject>& drone : _activeDrones)
        drone->Order -= drone->BlockType == inType;
}

void DroneController::UpdateDrone(Ref<DroneObject> inDrone, int inCount)
{
    // Time has passed since the block was counted, so the drone may have left the list or be on
    // its way out.
    if (!Lists::Has(_activeDrones, inDrone) || inDrone->IsRemoving)
        return;
    inDrone->UpdateUI(inCount, {this, [=, this](bool isFull) {
                                    if (isFull)
                                        FlyDrone(inDrone);
                                }});
}

// ---- Flying

void DroneController::FlyDrone(Ref<DroneObject> inDrone)
{
    _flyingDrones.push_back(inDrone);
    // The first callback ends the drone's active time and has it put down its item; the second
    // clears the cell it stood on.
    inDrone->FlyObject({this,
                        [=, this] {
                            std::erase(_activeDrones, inDrone);
                            inDrone->PutItem({this, &DroneController::OnPutItemDown});
                        }},
                       {this, [index = inDrone->Index] {
                            // The block, its unslidable entry and the obstacle have to be gone
                            // before SlideBlockTo calls other blocks into the cell.
                            LayerManager::It().BlockLayer->SetBlockAt(index, nullptr);
                            UnslidableBlockManager::It().SetBlockAt(index, EBlockType::NOT_DEFINED);
                            // A pretzel goes with its drone: over an empty cell nobody could break it.
                            LayerManager::It().ObstacleLayer->Sink(index);
                            BlockSlidingManager::It().SlideBlockTo(index, 0);
                        }});
}

void DroneController::OnPutItemDown(DroneObject& inDrone)
{
    RemoveDroneObject(inDrone);
    // The line above took the drone out of _flyingDrones, so its target is noted here. Otherwise
    // the cell would no longer count as a target while the routine waits.
    _landingIndice.push_back(inDrone.DropIndex);
    LayerManager::It().BlockLayer->StartRoutine(Co_LandItem(this, inDrone.DropIndex, inDrone.DropBlockType));
}

// A cascade may have reached the cell since the drone began to put its block down.
Routine DroneController::Co_LandItem(Ref<DroneController> inSelf, int inIndex, int inType)
{
    // The routine runs on the block layer and can outlast the controller, so inSelf is tested
    // again after each frame.
    while (inSelf && !LayerManager::It().BlockLayer->IsSettledAt(inIndex))
        co_await NextFrame{};
    if (!inSelf)
        co_return;
    // Another drone may wait for the same cell.
    inSelf->_landingIndice.erase(std::ranges::find(inSelf->_landingIndice, inIndex));
    LayerManager::It().BlockLayer->ChangeBlock(inIndex, inType);
}

bool DroneController::IsFlyingDroneTarget(int inIndex) const
{
    return Lists::Has(_landingIndice, inIndex) ||
           std::ranges::any_of(_flyingDrones, [=](const auto& drone) { return drone->DropIndex == inIndex; });
}

bool DroneController::CheckTouchable() const
{
    // Flying alone doesn't block touches, only putting down does. Without flying drones the answer
    // is true.
    return std::ranges::none_of(_flyingDrones, [](const auto& drone) { return drone->IsPuttingDown(); });
}
