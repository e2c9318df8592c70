#include "app/scenes/LogoController.h"

COMPONENT(LogoController);

Routine LogoController::Co_Show()
{
    for (const auto& logo : _logos) {
        logo->SetActive(true);
        co_await Seconds{2};
        logo->SetActive(false);
    }
    sceneObject().Destroy();
}
