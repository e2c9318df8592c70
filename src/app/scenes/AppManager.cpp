#include "app/scenes/AppManager.h"
#include "app/popups/small/PopupExitApp.h"
#include "app/scenes/LoadingManager.h"
#include "engine/Device.h"
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"
#include "engine/files/Preferences.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/lifetimes/MrvSingletonManager.h"
#include "foundation/settings/ResourceName.h"
#include "server/client/model/ServerModel.h"
#include "server/client/request/ServerRequestManager.h"
#include "ui/EventSystemAssist.h"
#include "ui/PopupManager.h"

void AppManager::GoToTitle(bool cleanCache)
{
    if (const auto events = Scenes::FindComponent<EventSystemAssist>())
        events->sceneObject().Destroy();
    if (cleanCache)
        Preferences::DeleteAll();
    PopupManager::Instance().Clear();
    // Whoever has asked the server for something goes now: the alert of a late refusal would open in the
    // title.
    ServerRequestManager::Instance().End();
    MrvSingletonManager::RemoveAll();
    ServerModel::Instance().RemoveAllListeners();
    Publish(MessageGoingToTitle{});
    // A stage that is left in the middle ends with its scene, and one that was about to begin is forgotten.
    LoadingManager::Instance().LoadScene(ResourceName::SCENE_TITLE, ELoadingType::CENTER_TRANSITION, {},
                                         Callback<>::Free([] { Services.EndStage(); }));
}

void AppManager::Quit()
{
    FrameLoop::Quit();
}

// The popup stack opens no second one of these.
void AppManager::ShowExitAppPopup(bool setViewCameraNull)
{
    const auto created = Callback<MrvPopup&>::Free([=](MrvPopup& inPopup) {
        if (setViewCameraNull)
            inPopup.SetViewCamera(nullptr);
    });
    PopupManager::Instance().Show<PopupExitApp>(created,
                                                Callback<const Hashtable&>::Free(OnPopupExitAppClosed));
}

void AppManager::OnPopupExitAppClosed(const Hashtable& inData)
{
    if (inData.Get<std::string>(PopupExitApp::PARAM_KEY_CLICK_BUTTON) == PopupExitApp::PARAM_KEY_CLICK_YES)
        Quit();
}

void AppManager::GoToMarket()
{
    Device::OpenAddress(MRVCommon::marketUrl());
}
