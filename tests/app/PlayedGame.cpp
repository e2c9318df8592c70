#include "PlayedGame.h"
#include "app/controllers/AppControllers.h"
#include "app/scenes/AppManager.h"
#include "app/scenes/IntroManager.h"
#include "app/startup/TitleObjects.h"
#include "app/startup/TitleSceneMain.h"
#include "engine/files/Preferences.h"
#include "foundation/native/MorvaneNativeExtension.h"
#include "foundation/native/MrvFcmInit.h"
#include "foundation/settings/MrvAttributionConfiguration.h"
#include "storage/UrlImageLoader.h"

void PlayedGame::BeginProcess()
{
    TitleSceneMain::IsInitialized = false;
    TitleSceneLoader::HasShownLogos = true;
    AppManager::installReferrer = AppManager::appParam = "";
}

void PlayedGame::EndProcess()
{
    AppControllers::Instance().Clear();
    for (const char* name : {"(Singleton)AppLogCollector", "MorvaneResponseHandler",
                             "MrvAttributionConfiguration", "IndicatorUI"})
        if (const auto kept = Scenes::FindObject(name))
            kept->DestroyNow();
    MRVFramework::UrlImageLoader::Instance().sceneObject().DestroyNow();
    MorvaneNativeExtension::plugin = nullptr;
    MrvFcm::MorvaneFcmExtension::plugin = nullptr;
    AttributionService::Current = nullptr;
    Preferences::DeleteAll();
}

void PlayedGame::OpenTitle(bool inHasAgreed)
{
    for (const char* agreement : {"MRV.RequestPermission", "MRV.PolicyAgreement"})
        Preferences::Set(agreement, int(inHasAgreed));
    LoadingManager::Instance().LoadScene(ResourceName::SCENE_TITLE, ELoadingType::CENTER_TRANSITION);
}

void PlayedGame::PassTitle(bool inIsGuest)
{
    RunUntil([=] {
        HurryThroughTitle(inIsGuest);
        return Scenes::ActiveName() == ResourceName::SCENE_WORLDMAP &&
               !LoadingManager::Instance().IsShowing();
    });
}

void PlayedGame::HurryThroughTitle(bool inIsGuest)
{
    if (Scenes::ActiveName() == ResourceName::SCENE_INTRO && !LoadingManager::Instance().IsShowing())
        return Scenes::FindComponent<IntroManager>()->OnNextScene();
    if (Scenes::ActiveName() != ResourceName::SCENE_TITLE)
        return;
    const auto title = Scenes::FindComponent<TitleSceneMain>();
    if (title && title->sceneObject().Find("_loginSNSButton")->IsActive())
        inIsGuest ? title->LoginAsGuest() : title->OnLoginButton();
}
