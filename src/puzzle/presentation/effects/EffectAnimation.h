#pragma once
#include "foundation/lifetimes/DelayedCall.h"

class ParticleSystem;

/// A short effect of the board, from `EffectPool`. At the end of each cycle its machine calls `EndFrame`.
class EffectAnimation : public MRVBehaviour {
public:
    /// Of `EInGameEffect`.
    int Type = -1;

    // ---- For one use; the pool takes them back

    /// At its end, and at the event `OnTriggerEvent` of its clip.
    Callback<> callback, onEvent;
    /// It ends after so many cycles; with -1 never by itself.
    int maxLoopCount = 1;
    /// In the end it is destroyed, without its callback.
    bool autoDestroy = false;

    /// Shows it and plays a state of its machine; "" is the first one. Its particles follow a little later
    /// when many effects begin in this frame.
    void SetStateName(std::string_view inState);
    /// Its bits and sparks are those of a block of this colour.
    void SetTextureSheet(int inColor);
    bool IsPlaying() const { return _isPlaying; }
    /// Ready for the pool.
    void Clear();

    // ---- The events of its clips

    /// After the last cycle it calls back, and goes back to the pool.
    void EndFrame();
    /// The same, but it stays.
    void EndFrameNotDispose();
    void OnTriggerEvent() { onEvent(); }
    /// "clip@group,clip".
    void PlaySound(std::string_view inSounds);
    void DestroyEffect();
    /// For the figure in it: "animation@skin".
    void SetSkeletonData(std::string_view inAnimationAtSkin) { SetSkeletonData(inAnimationAtSkin, false); }
    void SetSkeletonData(std::string_view inAnimationAtSkin, bool isLoop);
    void SetSkeletonAnimation(std::string_view inAnimation);

    void Methods(MethodList& m) override;

protected:
    void OnCreate() override;

private:
    friend class EffectPool;
    /// Whether it was the last one.
    bool EndCycle();
    void SetParticlesActive(bool isActive);

    std::vector<Ref<ParticleSystem>> _particleSystemList;
    DelayedCallObject _particleStart;
    int _loopCount = 0;
    /// Somebody has it.
    bool _isOut = false;
    bool _isPlaying = false;
};
