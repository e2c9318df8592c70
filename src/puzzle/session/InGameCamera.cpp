#include "puzzle/session/InGameCamera.h"
#include "engine/draw/Camera.h"
#include "puzzle/session/InGame.h"
#include "server/data/rows/Mission.h"

COMPONENT(InGameCamera);

void InGameCamera::OnStart()
{
    constexpr Color SAND = {231 / 255.0f, 204 / 255.0f, 167 / 255.0f};
    const Ref<Camera> camera = GetComponent<Camera>();
    camera->SetOrthographicSize(InGameInitiator::CameraSize() + InGameInitiator::CAMERA_ZOOM_IN_SIZE);
    // All other episodes lie on a meadow, as the scene says.
    if (ServerStatics::Mission::GetCurrentEpisodeId() == 2)
        camera->SetBackground(SAND);
}

void InGameCamera::OnUpdate()
{
    if (InGame::IsInitialized)
        GetComponent<Camera>()->SetOrthographicSize(InGameInitiator::CameraSize());
}
