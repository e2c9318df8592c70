#pragma once
#include "puzzle/board/Block.h"
#include "puzzle/objects/StaggeredParticles.h"
#include "puzzle/presentation/animation/ObjectAniController.h"

/// Popcorn. It is thrown by a machine or comes from a spawner, falls like any block, and goes with a match
/// beside it.
class PopcornBlock : public Block {
public:
    static constexpr float FLYING_TIME = 0.6f, TRAIL_REMAIN_TIME = 0.6f;
    /// With none for a popcorn that found no cell.
    using OnPopcornCreated = Callback<Ref<PopcornBlock>>;

    void Clear() override;

    /// From its machine to a cell. It has landed when no block is on its way out there.
    void MovePopcorn(int inTargetIndex, OnPopcornCreated onCreated);
    /// Takes the place of the block that it has landed on.
    void UpdateBlock();

    /// The crumbs that fly with a state of its machine.
    void PlayEffect(std::string_view inAnimationName);
    void DeactiveParticleSystem() { _particles.Stop(); }

    void Fields(FieldList& f) override;

private:
    Routine Co_OnMoved(int inArrivedIndex, OnPopcornCreated onCreated);

    Ref<SceneObject> _particleHit1, _particleHit2, _particleTrail1;
    StaggeredParticles _particles;
    DelayedCallObject _trailEnd;
};

/// Popcorn for the machines. Once it has landed it is a block like any other, so it shares their pool.
namespace PopcornFactory {
/// At a machine's cell.
Ref<PopcornBlock> Create(int inIndex, SceneObject& inParent);
} // namespace PopcornFactory

/// Popcorn bursts in one way only, and neither bounces nor trembles.
class PopcornAniController : public ObjectAniController {
public:
    static constexpr const char* STATENAME_PREFIX = "FX1_PopcornFX_0_";

    PopcornAniController(SceneObject& inBlock, int inType);
    void Animate(int inAnimationType, Callback<> onComplete = {}, Callback<> onTriggered = {}) override;
    void Animate(std::string_view inName, Callback<> onComplete = {}, Callback<> onTriggered = {}) override;

private:
    Ref<PopcornBlock> _block;
};
