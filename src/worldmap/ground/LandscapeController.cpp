#include "worldmap/ground/LandscapeController.h"
#include "engine/motion/Animator.h"
#include "worldmap/camera/WorldCameraController.h"

COMPONENT(LandscapeController);

void LandscapeController::Fields(FieldList& f)
{
    f("_animator", _animator)("_minCameraPosY", _minCameraPosY)("_maxCameraPosY", _maxCameraPosY);
}

void LandscapeController::OnStart()
{
    if (_animator)
        _animator->SetSpeed(0);
    Play(0);
}

void LandscapeController::OnLateUpdate()
{
    if (const auto camera = WorldCameraController::Instance())
        OnMoveCamera(camera->CameraPosition());
}

void LandscapeController::OnMoveCamera(Vec3 inPos)
{
    Play(std::clamp((inPos.y - _minCameraPosY) / (_maxCameraPosY - _minCameraPosY), 0.f, 1.f));
}

void LandscapeController::Play(float inRatio)
{
    if (_animator)
        _animator->Play("Play", 1 - inRatio);
}
