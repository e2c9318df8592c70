#include "app/popups/SimpleLoading.h"
#include "engine/Template.h"

COMPONENT(SimpleLoading);

SimpleLoading& SimpleLoadingManager::Instance()
{
    static Ref<SimpleLoading> instance;
    if (!instance) {
        const auto object = Template::Instantiate("Prefabs/UI/SimpleLoading/SimpleLoading");
        object->SetName("[SIMPLE_LOADING]");
        object->KeepAcrossScenes();
        instance = object->GetComponent<SimpleLoading>();
    }
    return *instance;
}

void SimpleLoading::Show()
{
    sceneObject().SetActive(true);
    StopAllRoutines();
    StartRoutine(Co_Show());
}

Routine SimpleLoading::Co_Show()
{
    OBJ_short->SetActive(true);
    OBJ_normal->SetActive(false);
    co_await Seconds{0.5f};
    OBJ_short->SetActive(false);
    OBJ_normal->SetActive(true);
}
