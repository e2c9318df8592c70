// The last steps of the title: the town is fetched and built, and the player let in.
#include "app/bundles/WorldMapAssetBundleManager.h"
#include "app/controllers/AppControllers.h"
#include "app/notifications/PushNotificationController.h"
#include "app/scenes/LoadingManager.h"
#include "app/scenes/LogoController.h"
#include "app/startup/StartUp.h"
#include "app/startup/TitleSceneMain.h"
#include "app/startup/Waits.h"
#include "engine/Template.h"
#include "foundation/GameServices.h"
#include "foundation/lifetimes/WaitForSignal.h"
#include "foundation/settings/ResourceName.h"
#include "server/client/local/UserDataManager.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "story/scenes/WorldMapScriptEventManager.h"
#include "story/script/MRVLuaState.h"
#include "worldmap/map/WorldMapUserFlagDataManager.h"
#include "worldmap/town/WorldMapManager.h"

namespace {
void OpenBundle(std::string_view inId)
{
    WorldMapAssetBundleManager::Instance()->LoadAssetBundle(Services.AssetbundleUrl(inId));
}

// A package that fails is deleted, so that the next start fetches it again.
bool StartStory()
{
    try {
        MRVLuaStateManager::Instance().Init();
        return true;
    } catch (const std::exception& error) {
        Log::Error(error.what());
        std::remove(MRVLuaStateManager::PackagePath().c_str());
        return false;
    }
}
} // namespace

Routine TitleSceneMain::PROC_DOWNLOAD_ASSETBUNDLES()
{
    co_await StartUp::Co_DownloadBundles();
    if (!StartStory()) {
        co_await StartUp::Co_Alert("E_NETWORK_ERROR");
        Services.GoToTitle();
        co_await StartUp::Co_Halt();
    }
    co_await StartUp::Co_LoadSounds();
}

Routine TitleSceneMain::PROC_PRELOAD()
{
    WorldMapUserFlagDataManager::Instance().Init();
    // After a repair, or for another account, other friends live in the town than at the last pass.
    UserDataManager::Instance().Init();
    for (const auto& [id, character] : ServerModel::Instance().character_set)
        if (const auto* row = Statics::Instance().character.Find(id); row && character.Visible)
            OpenBundle(row->resource_id);
    co_await NextFrame{};
    OpenBundle("world_object");
    co_await NextFrame{};
    OpenBundle("tiles");
    co_await NextFrame{};
    WaitForSignal isLoaded;
    Template::Instantiate(WorldMapManager::TEMPLATE);
    WorldMapManager::Instance->Initialize({this, [&] { isLoaded.Signal(); }});
    co_await isLoaded.Wait();
    // A start that takes no time still lets the logos, and then the title, be seen.
    if (Scenes::FindComponent<LogoController>()) {
        co_await Until([] { return !Scenes::FindComponent<LogoController>(); });
        co_await Seconds{1};
    }
}

Routine TitleSceneMain::PROC_GOTO_LOBBY()
{
    WorldMapScriptEventManager::AddEnteranceEvent(
        WorldMapScriptEventManager::EEnteranceEvent::FIRST_ENTERANCE);
    const bool isNew = ServerModel::Instance().mission_stat_set.empty();
    LoadingManager::Instance().LoadScene(isNew ? ResourceName::SCENE_INTRO : ResourceName::SCENE_WORLDMAP,
                                         ELoadingType::CENTER_TRANSITION);
    AppControllers::Instance().Get<PushNotificationController>()->OnEnterLobby();
    co_return;
}
