#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

/// Where the objects of the board wait between two uses, also while no stage is played: a container for each
/// kind.
class InGameObjectPool : public MRVBehaviour {
public:
    /// Made when it is first needed.
    static InGameObjectPool& It();

    Ref<SceneObject> BlockContainer, BoardTiles, HiddenObjects, Obstacles, Triggers, FloatingObjects,
        FairyContainer, Effects, Bunnies;
    /// One of them.
    using Container = Ref<SceneObject> InGameObjectPool::*;

    void Fields(FieldList& f) override;
};
