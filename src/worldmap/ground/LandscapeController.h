#pragma once
#include "engine/Component.h"
#include "engine/Geometry.h"

class Animator;

/// Scenery that shifts as the camera goes up the map: its animation doesn't run, the camera's height picks
/// the frame.
class LandscapeController : public Component {
public:
    /// 0 shows the last frame, 1 the first.
    void Play(float inRatio);
    void OnMoveCamera(Vec3 inPos);

    void Fields(FieldList& f) override;

protected:
    void OnStart() override;
    void OnLateUpdate() override;

private:
    Ref<Animator> _animator;
    float _minCameraPosY = 0, _maxCameraPosY = 1;
};
