#include "app/scenes/AppManager.h"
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
#include "ui/PopupManager.h"

void AppManager::GoToTitle(bool cleanCache)
{
    if (cleanCache)
        Preferences::DeleteAll();
    PopupManager::Instance().Clear();
    MrvSingletonManager::RemoveAll();
    ServerModel::Instance().RemoveAllListeners();
    // A stage that is left in the middle ends with its scene.
    const bool isInStage = Scenes::ActiveName() == ResourceName::SCENE_GAMEMAIN;
    LoadingManager::Instance().LoadScene(ResourceName::SCENE_TITLE, ELoadingType::CENTER_TRANSITION, {},
                                         Callback<>::Free([=] {
                                             if (isInStage)
                                                 Services.EndStage();
                                         }));
}

void AppManager::Quit()
{
    FrameLoop::Quit();
}

void AppManager::GoToMarket()
{
    Device::OpenAddress(MRVCommon::marketUrl());
}
