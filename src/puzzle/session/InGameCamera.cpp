#include "puzzle/session/InGameCamera.h"
#include "engine/draw/Camera.h"
#include "puzzle/session/InGameInitiator.h"

COMPONENT(InGameCamera);

void InGameCamera::OnStart()
{
    GetComponent<Camera>()->SetOrthographicSize(InGameInitiator::CameraSize() +
                                                InGameInitiator::CAMERA_ZOOM_IN_SIZE);
}
