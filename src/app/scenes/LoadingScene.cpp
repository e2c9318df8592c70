#include "app/scenes/LoadingScene.h"
#include "engine/Scenes.h"
#include "engine/interface/CanvasPart.h"
#include "engine/motion/Tween.h"
#include "foundation/settings/ResourceName.h"

COMPONENT(LoadingScene);

void LoadingScene::LoadScene(std::string_view sceneName)
{
    currentScene = Scenes::ActiveName();
    _nextScene = sceneName;
    Scenes::LoadOnTop(ResourceName::SCENE_LOADING);
}

void LoadingScene::Fields(FieldList& f)
{
    f("canvasGroup", canvasGroup);
}

Routine LoadingScene::Co_Change()
{
    canvasGroup->SetAlpha(0);
    co_await NextFrame{};
    co_await Tween::Fade(*canvasGroup, 1, 1);
    bool isLoaded = false;
    Scenes::Unload(currentScene);
    Scenes::LoadOnTop(_nextScene, {this, [&] { isLoaded = true; }});
    co_await Until([&] { return isLoaded; });
    co_await Tween::Fade(*canvasGroup, 0, 1);
    sceneObject().Destroy();
    Scenes::Merge(ResourceName::SCENE_LOADING, _nextScene);
}
