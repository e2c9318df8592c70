#pragma once
#include "puzzle/board/Block.h"
#include "puzzle/presentation/animation/ObjectAniController.h"

class DroneEffectHelper;

/// Stands on its cell and collects a colour; when it is full it flies to another cell, puts a block down
/// there and leaves. `DroneController` leads it through all that.
class DroneObject : public Block {
public:
    static constexpr float BEZIER_TIME = 0.8f;

    /// From its record: see `DroneData`.
    int BlockType = 0, DropIndex = -1, DropBlockType = 0, Order = 0;

    void Init(int inIndex, int inType) override;
    void ReInit(int inIndex, int inType) override;
    void Clear() override;
    void ShowNotSwappable(int inSrcIndex, int inDstIndex) override;

    /// So many more blocks are on their way to it.
    void Assign(int inCount) { _currentFlyingUICount += inCount; }
    /// With those on their way.
    bool IsFull() const { return _currentFlyingUICount >= _blockCount; }
    /// So many have arrived; true when these are all. See `DroneEffectHelper::UpdateGauge` for the callback.
    bool UpdateUI(int inCount, Callback<bool> inCallback);

    /// The first callback comes above the drop cell, the second when its own cell is free.
    void FlyObject(Callback<> inCallback, Callback<> onTakeOff);
    /// As soon as the drop cell is at rest.
    void PutItem(Callback<DroneObject&> onPutItemDown);
    bool IsPuttingDown() const { return _isPuttingDown; }
    /// Start, control point and end.
    std::array<Vec2, 3> GetBezierPoints(int inTargetIndex) const;

private:
    void SetData();
    void Fly(Callback<> onFlown);
    Routine Co_WaitAndAttack();
    void PutDown();
    void FlyAway();

    Ref<DroneEffectHelper> _effector;
    int _blockCount = 0, _currentFlyingUICount = 0, _currentUICount = 0;
    bool _isCharging = false, _isPuttingDown = false;
    Callback<DroneObject&> _onPutItemDown;
};

class DroneAniController : public ObjectAniController {
public:
    static constexpr const char* STATENAME_PREFIX = "FX1_Drone_0_";

    DroneAniController(SceneObject& inBlock, int inType)
        : ObjectAniController(inBlock, inType, STATENAME_PREFIX,
                              "Prefabs/Effects/InGame/MissionObjects/DroneObject/FX1_Drone_0")
    {
    }
};
