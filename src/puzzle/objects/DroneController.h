#pragma once
#include "base/Callback.h"
#include "engine/Routine.h"

class Block;
class BlockAnimatorV2;
class DroneObject;

/// Hands removed blocks to the drones that collect their colour, and sends the full ones off. A drone is
/// full when its last block sets out; the move lasts from then until its own block is down.
class DroneController : public Tracked {
public:
    static constexpr float TIME_FOR_FLYING_NORMAL_BLOCK = 0.8f;

    /// Takes the trails off the blocks that are on their way, before those go back to their pool.
    void Clear();

    /// Drones enter and leave by themselves.
    void AddDroneObject(DroneObject& inDrone);
    void RemoveDroneObject(DroneObject& inDrone);

    /// The one that takes the next block of that kind, or none.
    Ref<DroneObject> GetDroneByBlockType(int inType) const;
    /// Whether a drone takes a block that is being removed; it then hands the cell back.
    bool Update(Block& inBlock, Callback<int> onCellFree);
    /// The block that became a special one counts as well.
    void UpdateCreatingSpecalBlock(int inType);

    bool HasFlyingDrone() const { return !_fullFilledDrones.empty() || !_landingIndice.empty(); }
    bool IsFlyingDroneTarget(int inIndex) const;
    /// Not while one puts its block down.
    bool CheckTouchable() const;

private:
    using Drones = std::vector<Ref<DroneObject>>;

    void UpdateData(DroneObject& inDrone, int inCount);
    void ResetOrder(int inType);
    void UpdateDrone(Ref<DroneObject> inDrone, int inCount);
    void FlyDrone(Ref<DroneObject> inDrone);
    void OnPutItemDown(DroneObject& inDrone);
    static Routine Co_LandItem(Ref<DroneController> inSelf, int inIndex, int inType);

    /// Drones until they are above their drop cells; those that are full, and those that have lifted off,
    /// both until their block is down.
    Drones _activeDrones, _fullFilledDrones, _flyingDrones;
    /// Cells that are to get their block as soon as they are at rest.
    std::vector<int> _landingIndice;
    std::vector<Ref<BlockAnimatorV2>> _trails;
};
