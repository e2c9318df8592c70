#pragma once
#include "engine/motion/Tween.h"
#include "foundation/lifetimes/MRVBehaviour.h"

/// What moves around the board: not built yet, but for the camera, which trembles with every blast.
class EnvironmentLayer : public MRVBehaviour {
public:
    void Init() {}
    void Clear(bool /*isRestart*/) {}

    /// A special block of that kind goes off.
    void Shake(int inType);

private:
    Tween _cameraShake;
};
