#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/objects/StaggeredParticles.h"

/// A pretzel on a block: a single one, or a double one that takes two hits.
class PretzelObject : public MRVBehaviour {
public:
    int Index = -1;
    /// Of `EObstacleType`.
    int Type = -1;

    void Init(int inIndex, int inType);
    /// At rest.
    void Draw();
    /// Whether it breaks away; then it goes back to its pool by itself.
    bool GetAttacked();
    /// Goes back to its pool as well.
    void Sink();

    void Fields(FieldList& f) override;

private:
    Ref<SceneObject> _dust, _chocolate, _crumbs;
    StaggeredParticles _particles;
};
