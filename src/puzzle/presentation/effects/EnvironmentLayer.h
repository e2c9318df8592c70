#pragma once
#include "engine/motion/Tween.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class InGameBGMotion;

/// What moves around the board: the picture of the episode at its right, and the camera. Both tremble with a
/// blast.
class EnvironmentLayer : public MRVBehaviour {
public:
    void Init();
    void Clear(bool /*isRestart*/) {}
    /// Not every episode has one.
    bool HasBGMotion() const { return bool(_bgMotion); }
    /// A special block of that kind goes off.
    void Shake(int inType);

private:
    void CreateBGMotion(int inEpisodeId);

    Ref<InGameBGMotion> _bgMotion;
    Tween _cameraShake;
};
