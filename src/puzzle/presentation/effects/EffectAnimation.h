#pragma once
#include "foundation/lifetimes/DelayedCall.h"

class ParticleSystem;

/// A short effect of the board, from `EffectPool`. At the end of its motion its machine calls `EndFrame`.
class EffectAnimation : public MRVBehaviour {
public:
    /// Of `EInGameEffect`.
    int Type = -1;

    /// A state of its machine; "" is the first one. Its particles follow a little later when many effects
    /// begin in this frame.
    void Play(std::string_view inState, Callback<> onEnd);
    /// Its bits and sparks are those of a block of this colour.
    void SetTextureSheet(int inColor);
    /// Calls back, and goes back to the pool.
    void EndFrame();
    bool IsPlaying() const { return _isPlaying; }
    /// Ready for the pool.
    void Clear();

    void Methods(MethodList& m) override { m("EndFrame", &EffectAnimation::EndFrame); }

protected:
    void OnCreate() override;

private:
    void SetParticlesActive(bool isActive);

    std::vector<Ref<ParticleSystem>> _particleSystemList;
    DelayedCallObject _particleStart;
    Callback<> _onEnd;
    bool _isPlaying = false;
};
