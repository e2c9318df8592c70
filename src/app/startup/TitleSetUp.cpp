// The first steps of the title: the device, what the player has to agree to, and a clean slate.
#include "app/bundles/WorldMapAssetBundleManager.h"
#include "app/popups/web/PopupPolicyAgree.h"
#include "app/popups/web/PopupWebView.h"
#include "app/scenes/AppManager.h"
#include "app/scenes/SceneParam.h"
#include "app/services/ESystem.h"
#include "app/startup/TitleSceneMain.h"
#include "app/startup/Waits.h"
#include "engine/files/Preferences.h"
#include "foundation/GameServices.h"
#include "foundation/native/MorvaneNativeExtension.h"
#include "foundation/native/MrvFcmInit.h"
#include "payment/PaymentManager.h"
#include "puzzle/items/InGameItemManager.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "server/client/request/ServerRequestManager.h"
#include "server/data/statics/Statics.h"
#include "storage/UrlImageLoader.h"
#include "story/missions/MissionScriptEventManager.h"
#include "story/scenes/WorldMapScriptEventManager.h"
#include "ui/PopupManager.h"
#include "worldmap/town/WorldMapManager.h"

using namespace StartUp;

namespace {
constexpr const char* MAIN_ACTIVITY = "com.morvane.littletown.MainActivity";

void TakeDeviceFacts(const Json& inFacts)
{
    MorvaneNativeExtension::Instance().CancelLocalNotificationAll();
    std::string told;
    for (const char* fact : {"device_name", "carrier", "os_version", "country", "app_params"})
        told += Text::Format("{0}: {1}\n", fact, inFacts[fact].Text());
    Log::Info(told);
    AppManager::installReferrer = inFacts["install_referer"].Text();
    AppManager::appParam = inFacts["app_params"].Text();
}

/// Once on a device, until its preferences are wiped.
Routine Co_Agreement(const char* inPreference, const ComponentType& inPopup)
{
    if (Preferences::GetInt(inPreference) != 0)
        co_return;
    bool wasShown = false;
    co_await Co_Popup(inPopup, Hashtable(), true, wasShown);
    if (wasShown)
        Preferences::Set(inPreference, 1);
    co_await NextFrame{};
}
} // namespace

Routine TitleSceneMain::PROC_INIT_PLUGINS()
{
    PaymentManager::Instance().Init();
    bool hasReplied = false;
    MorvaneNativeExtension::Instance().Initialize(MAIN_ACTIVITY, {this, [&](int, const Json& inFacts) {
                                                                      TakeDeviceFacts(inFacts);
                                                                      hasReplied = true;
                                                                  }});
    co_await Until([&] { return hasReplied; });
    MrvFcmInit::Prepare();
    co_await NextFrame{};
}

// The cipher has its key since the program began; the sounds set themselves up when they are first used.
Routine TitleSceneMain::PROC_INIT_SYSTEM()
{
    MRVFramework::UrlImageLoader::Instance().Init({});
    PopupManager::Instance().Initialize();
    co_return;
}

Routine TitleSceneMain::PROC_SEND_INSTALL_REFERER()
{
    // An earlier pass may have sent it: then the first step has found none this time.
    if (AppManager::installReferrer.empty())
        co_return;
    bool isSuccess = false;
    co_await Server::init_install_referrer(AppManager::installReferrer).Co_Send(isSuccess);
    if (isSuccess)
        MorvaneNativeExtension::Instance().clearInstallReferrer();
}

Routine TitleSceneMain::PROC_REQUEST_PERMISSION()
{
    return Co_Agreement("MRV.RequestPermission", ComponentType::Of<PopupPolicyAgree2>());
}

Routine TitleSceneMain::PROC_POLICY_AGREEMENT()
{
    return Co_Agreement("MRV.PolicyAgreement", ComponentType::Of<PopupPolicyAgree>());
}

Routine TitleSceneMain::PROC_CHECK_NOTIFICATION_POLICY()
{
    const auto page = Services.SystemValue(ESystem::POLICIES_CHANGE_NOTI_URL);
    if (!page || AppManager::appParam.find("policy=1") == std::string::npos)
        co_return;
    const Hashtable param = {{PopupWebView::EParam::S_URL, *page}};
    bool wasShown = false;
    co_await Co_Popup(ComponentType::Of<PopupWebView>(), param, false, wasShown);
}

Routine TitleSceneMain::PROC_INIT_LOCAL_DATA()
{
    ServerRequestManager::Instance().End();
    ServerModel& model = ServerModel::Instance();
    model.Clear();
    model.RemoveAllListeners();
    Statics::Instance().RemoveAllListeners();
    SceneParamManager::Instance().Clear();
    InGameItemManager::It().UnequipAll();
    WorldMapScriptEventManager::ClearAllEnteranceEvents();
    MissionScriptEventManager::Instance().Clear();
    WorldMapAssetBundleManager::Instance()->Clear();
    if (WorldMapManager::Instance)
        WorldMapManager::Instance->sceneObject().Destroy();
    co_await NextFrame{};
    model.Init();
}
