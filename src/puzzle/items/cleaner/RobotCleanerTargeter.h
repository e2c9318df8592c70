#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class ParticleSystem;
class SpriteRenderer;

/// The beam that shows where an aimed cleaner would go.
class RobotCleanerTargeter : public MRVBehaviour {
public:
    /// Its length at scale 1: ten cells.
    static constexpr float TARGET_WIDTH = 660;

    void Init();
    /// As far as to the last of the cells.
    void SetScaleEffect(int inSrcIndex, const std::vector<int>& inRemovableIndice);
    void SetParticleVelocity(float inDistance);

    void Fields(FieldList& f) override;

private:
    Ref<SpriteRenderer> _renderer;
    Ref<ParticleSystem> _particle1;
    /// Marks the end, and keeps its shape however long the beam is.
    Ref<SceneObject> _tip;
};
