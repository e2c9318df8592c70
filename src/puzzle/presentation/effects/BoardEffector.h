#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

/// Shows what happens to the ground.
class BoardEffector : public MRVBehaviour {
public:
    void Preload();

    void DisplayTileExplosionEffect(int inIndex);
    /// Around the cells of a match that makes a special block.
    void DisplayTileEdgeEffect(const std::vector<int>& inIndice);
    /// The sea comes to a cell.
    void DisplaySeaWaterEffect(int inIndex);
    /// The sea leaves a cell; calls back when it is dry.
    void DisplaySeaShorlineEffect(int inIndex, Callback<> onDry);

    void Fields(FieldList& f) override { f("Effects", _container); }

private:
    Ref<SceneObject> _container;
};
