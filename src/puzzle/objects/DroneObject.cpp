#include "puzzle/objects/DroneObject.h"
#include "engine/motion/Tween.h"
#include "foundation/helpers/FlyingPath.h"
#include "foundation/iso/CameraUtil.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/EBlockAnimationType.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/level/FacilityData.h"
#include "puzzle/level/StageData.h"
#include "puzzle/objects/DroneController.h"
#include "puzzle/objects/DroneEffectHelper.h"
#include "puzzle/objects/FacilityManager.h"
#include "puzzle/presentation/effects/EInGameEffect.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/effects/EffectPool.h"
#include "puzzle/session/StageSound.h"

COMPONENT(DroneObject);

void DroneObject::Init(int inIndex, int inType)
{
    InitData(inIndex, inType);
    _effector = sceneObject().GetComponentBelow<DroneEffectHelper>();
    SetData();
}

void DroneObject::ReInit(int /*inIndex*/, int /*inType*/)
{
    SetData();
}

// The level only says that a drone stands there; its kind comes with its colour.
void DroneObject::SetData()
{
    const DroneData* found = StageDataManager::It().StageData.FacilityData->GetDroneBlockDataAt(Index);
    const DroneData record = found ? *found : DroneData{.BlockType = EBlockType::NORMAL_BLOCK_START};
    Type = EBlockType::DRONE_START + record.BlockType - EBlockType::NORMAL_BLOCK_START;
    BlockType = record.BlockType;
    DropIndex = record.DropIndex;
    DropBlockType = record.DropBlockType;
    Order = record.Order;
    _blockCount = record.BlockCount;
    _effector->Init(*AniController(), Type);
    FacilityManager::It().DroneController()->AddDroneObject(*this);
}

void DroneObject::Clear()
{
    Block::Clear();
    StopAllRoutines();
    _effector->Clear();
    _currentFlyingUICount = _currentUICount = 0;
    _isCharging = _isPuttingDown = false;
    // The drone may have sunk with its pad, or another one may have dropped a block on it.
    if (DroneController* drones = FacilityManager::It().DroneController())
        drones->RemoveDroneObject(*this);
}

void DroneObject::ShowNotSwappable(int inSrcIndex, int inDstIndex)
{
    if (_currentUICount < _blockCount)
        Block::ShowNotSwappable(inSrcIndex, inDstIndex);
}

bool DroneObject::UpdateUI(int inCount, Callback<bool> inCallback)
{
    if (!std::exchange(_isCharging, true))
        EffectPool::It().Play(EInGameEffect::DRONE_CHARGING, sceneObject(), {}, "FX1_Drone_charging", 0,
                              {this, [this] { _isCharging = false; }});
    _currentUICount += inCount;
    _effector->UpdateGauge(float(_currentUICount) / float(_blockCount), std::move(inCallback));
    StageSound::Play("Block_Drone_Hit");
    return _currentUICount >= _blockCount;
}

// ---- Its flight

void DroneObject::FlyObject(Callback<> inCallback, Callback<> onTakeOff)
{
    _effector->SetItem(DropBlockType);
    sceneObject().SetParent(LayerManager::It().EffectLayer->sceneObject(), EKeep::LOCAL);
    transform().SetLocalPosition(transform().LocalPosition().XY());
    AnimateBlock(EBlockAnimationType::FLY, {this, [=, this] {
                                                Fly(inCallback);
                                                onTakeOff();
                                            }});
    StageSound::Play("Block_Drone_Activate");
}

void DroneObject::Fly(Callback<> onFlown)
{
    AnimateBlock(EBlockAnimationType::MOVE);
    Tween::Number(transform(), 0, 1, BEZIER_TIME,
                  {this,
                   [this, points = GetBezierPoints(DropIndex)](float inPart) {
                       transform().SetLocalPosition(FlyingPath::Bezier(points, inPart));
                   }})
        .SetEase(EEase::LINEAR)
        .OnComplete(std::move(onFlown));
}

std::array<Vec2, 3> DroneObject::GetBezierPoints(int inTargetIndex) const
{
    const Vec2 start = transform().LocalPosition().XY();
    const Vec2 end = Coordinate::ToBlockPosition(inTargetIndex) + Vec2{0, GameConfig::BLOCK_HEIGHT};
    return {start, Vec2{(start.x + end.x) / 2, std::max(start.y, end.y)}, end};
}

void DroneObject::PutItem(Callback<DroneObject&> onPutItemDown)
{
    _onPutItemDown = std::move(onPutItemDown);
    StartRoutine(Co_WaitAndAttack());
}

Routine DroneObject::Co_WaitAndAttack()
{
    do
        co_await NextFrame{};
    while (!LayerManager::It().BlockLayer->IsSettledAt(DropIndex));
    PutDown();
}

void DroneObject::PutDown()
{
    _isPuttingDown = true;
    AnimateBlock(EBlockAnimationType::DROP, {this, &DroneObject::FlyAway}, {this, [this] {
                                                                                _isPuttingDown = false;
                                                                                _onPutItemDown(*this);
                                                                            }});
}

void DroneObject::FlyAway()
{
    Tween::Move(transform(), {0, 2 * GameConfig::RESOLUTION_HEIGHT}, 1).Relative().SetEase(EEase::LINEAR);
    AnimateBlock(EBlockAnimationType::MOVE_2,
                 {this, [this] { InGameObjectPoolManager::It().PushBlock(this); }});
}
