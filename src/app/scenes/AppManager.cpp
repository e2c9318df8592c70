#include "app/scenes/AppManager.h"
#include "app/scenes/LoadingManager.h"
#include "engine/Device.h"
#include "engine/FrameLoop.h"
#include "engine/files/Preferences.h"
#include "foundation/MRVCommon.h"
#include "foundation/MrvSingletonManager.h"
#include "foundation/ResourceName.h"
#include "server/client/model/ServerModel.h"
#include "ui/PopupManager.h"

void AppManager::GoToTitle(bool cleanCache)
{
    if (cleanCache)
        Preferences::DeleteAll();
    PopupManager::Instance().Clear();
    MrvSingletonManager::RemoveAll();
    ServerModel::Instance().RemoveAllListeners();
    LoadingManager::Instance().LoadScene(ResourceName::SCENE_TITLE, ELoadingType::CENTER_TRANSITION);
}

void AppManager::Quit()
{
    FrameLoop::Quit();
}

void AppManager::GoToMarket()
{
    Device::OpenAddress(MRVCommon::marketUrl());
}
