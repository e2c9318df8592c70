#pragma once
#include "puzzle/board/Block.h"
#include "puzzle/objects/StaggeredParticles.h"
#include "puzzle/presentation/animation/ObjectAniController.h"

/// A bush, of one to five levels; a bunny may hide in it. While a hit blows the old leaves away, a second
/// picture shows those that stay.
class BushBlock : public Block {
public:
    static constexpr float ATTACK_BUSH_DELAY = 0.2f;

    void Clear() override;
    void GetAttacked() override;
    /// Its bunny is caught.
    void Remove(int inAnimationType, Callback<int> onCellFree) override;

    /// The leaves that fly with a state of its machine.
    void PlayEffect(std::string_view inAnimationName);
    void DeactiveParticleSystem() { _particles.Stop(); }

    void Fields(FieldList& f) override;

protected:
    void InitAnimator(int inType) override;

private:
    void ShowWhatStays();
    void OnHit();
    Ref<SpriteRenderer> OwnRenderer() const;

    Ref<SceneObject> _particle, _particleSmoke, _particleBush;
    StaggeredParticles _particles;
};

/// While a bush loses its leaves it does nothing else.
class BushBlockAniController : public ObjectAniController {
public:
    static constexpr const char* STATENAME_PREFIX = "FX1_Bush_0_";

    BushBlockAniController(BushBlock& inBlock, int inType);
    void Animate(int inAnimationType, Callback<> onComplete = {}, Callback<> onTriggered = {}) override;
    void Animate(std::string_view inName, Callback<> onComplete = {}, Callback<> onTriggered = {}) override;
    void Clear() override;

private:
    BushBlock& _block;
    bool _isRemoving = false;
};
