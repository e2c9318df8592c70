#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/objects/goals/IceEffect.h"

/// Shows what happens to the ground.
class BoardEffector : public MRVBehaviour {
public:
    void Preload();
    void Clear();

    void DisplayTileExplosionEffect(int inIndex);
    /// Around the cells of a match that makes a special block.
    void DisplayTileEdgeEffect(const std::vector<int>& inIndice);
    void DisplayTileEdgeEffect(Vec3 inPosition, bool isUpright);
    /// The sea comes to a cell.
    void DisplaySeaWaterEffect(int inIndex);
    /// A cell becomes shore; calls back when it is wet.
    void DisplaySeaShorlineEffect(int inIndex, Callback<> onWet);
    /// Ice is hit; -1 is the new kind of ice that breaks. In a stage without ice both calls come at once, and
    /// there is no effect.
    Ref<IceEffect> DisplayIceExplosion(int inIndex, int inOldType, int inNewType, Callback<> inCallback = {},
                                       Callback<> onTriggered = {});
    void DisplayIceIdleEffect();

    void Fields(FieldList& f) override { f("Effects", _container); }

private:
    Ref<SceneObject> _container;
    std::optional<IceEffector> _iceEffector;
};
