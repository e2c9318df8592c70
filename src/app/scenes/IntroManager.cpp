#include "app/scenes/IntroManager.h"
#include "app/scenes/LoadingManager.h"
#include "engine/interface/Label.h"
#include "engine/motion/VideoPlayer.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/lifetimes/DelayedCall.h"
#include "foundation/settings/ResourceName.h"

COMPONENT(IntroManager);

void IntroManager::Fields(FieldList& f)
{
    f("_btnSkip", _btnSkip)("_video", _video);
}

void IntroManager::OnStart()
{
    constexpr float SECONDS_UNTIL_SKIP = 3;
    LoadingManager::Instance().Hiding();
    _btnSkip->sceneObject().SetActive(false);
    _video->Ended.Add(this, &IntroManager::OnNextScene);
    DelayedCall::Instance().Call(SECONDS_UNTIL_SKIP, {this, &IntroManager::OnSkipButton});
}

void IntroManager::OnSkipButton()
{
    _btnSkip->sceneObject().Find("label")->GetComponent<Label>()->SetText(
        ProjectExtensions::Locale("INTRO_SKIP"));
    _btnSkip->sceneObject().SetActive(!_next);
}

void IntroManager::OnNextScene()
{
    if (std::exchange(_next, true))
        return;
    _video->Pause();
    _btnSkip->sceneObject().SetActive(false);
    LoadingManager::Instance().LoadScene(ResourceName::SCENE_WORLDMAP, ELoadingType::CENTER_TRANSITION);
}
