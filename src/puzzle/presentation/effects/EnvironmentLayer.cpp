#include "puzzle/presentation/effects/EnvironmentLayer.h"
#include "engine/draw/Camera.h"

COMPONENT(EnvironmentLayer);

void EnvironmentLayer::Shake(int /*inType*/)
{
    if (!_cameraShake.IsRunning())
        _cameraShake = Tween::ShakePosition(Camera::Main()->transform(), 0.3f, 2);
}
