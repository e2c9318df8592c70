#include "app/startup/TitleSceneMain.h"
#include "app/popups/SimplePopup.h"
#include "app/scenes/AppManager.h"
#include "app/scenes/LoadingManager.h"
#include "app/scenes/LogoController.h"
#include "app/scenes/SceneParam.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "engine/interface/Label.h"
#include "engine/network/HttpRequest.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/lifetimes/MrvSingletonManager.h"
#include "foundation/lifetimes/WaitForSignal.h"
#include "foundation/settings/ResourceName.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/StageClearReport.h"
#include "server/client/api/Server.h"
#include "server/client/local/LocalDataManager.h"
#include "server/client/model/ServerModel.h"
#include "server/client/request/ServerRequestManager.h"
#include "server/client/session/MaintenanceController.h"
#include "server/client/session/SessionManager.h"
#include "server/client/session/SessionObserver.h"
#include "server/data/statics/Statics.h"
#include "social/HeartSimulator.h"
#include "social/InfinityHeartChecker.h"
#include "ui/GaugeBar.h"
#include "ui/SoundManager.h"

COMPONENT(TitleSceneMain);

const TitleSceneMain::Step TitleSceneMain::STEPS[] = {
    {"PROC_INIT_LOCAL_DATA", &TitleSceneMain::PROC_INIT_LOCAL_DATA},
    {"PROC_LOGIN_GAMESERVER", &TitleSceneMain::PROC_LOGIN_GAMESERVER},
    {"PROC_INIT_CONTROLLERS", &TitleSceneMain::PROC_INIT_CONTROLLERS},
    {"PROC_UPDATE_INGAME_CACHED_DATA", &TitleSceneMain::PROC_UPDATE_INGAME_CACHED_DATA},
    {"PROC_GOTO_LOBBY", &TitleSceneMain::PROC_GOTO_LOBBY},
};

void TitleSceneMain::Fields(FieldList& f)
{
    f("_loadingBar", _loadingBar)("name", _name);
}

void TitleSceneMain::OnStart()
{
    static bool HAS_SHOWN_LOGOS = false;
    if (!std::exchange(HAS_SHOWN_LOGOS, true))
        Template::Instantiate("Prefabs/Title/SplashLogos");
    _loadingBar->SetGauge(0);
    StartRoutine(Co_initialize());
}

Routine TitleSceneMain::Co_initialize()
{
    WaitForSignal isSeen;
    LoadingManager::Instance().Hiding({this, [&] { isSeen.Signal(); }});
    co_await isSeen.Wait();
    Statics& statics = Statics::Instance();
    _cachedStaticsVersions = statics.GetLocalSavedVersions();
    LocaleUrl::LoadFromLocal(statics.locale.GetUrl());
    _name->SetText(ProjectExtensions::Locale("TITLE"));
    SoundManager::Instance().StopGroup("bgm");
    SoundManager::Instance().Play("BGM_Town", "bgm");

    for (size_t i = 0; i < std::size(STEPS); ++i) {
        const std::string text = ProjectExtensions::Locale(STEPS[i].name);
        Log::Info(text);
        _loadingBar->SetGauge(float(i + 1) / std::size(STEPS), true, text);
        // By a name of its own: else the sanitised build takes it for uninitialised.
        const auto run = STEPS[i].run;
        co_await (this->*run)();
    }
}

Routine TitleSceneMain::PROC_INIT_LOCAL_DATA()
{
    HeartSimulator::Instance().Stop();
    ServerModel& model = ServerModel::Instance();
    model.Clear();
    model.RemoveAllListeners();
    SceneParamManager::Instance().Clear();
    co_await NextFrame{};
    model.Init();
}

// ---- The log-in

Routine TitleSceneMain::PROC_LOGIN_GAMESERVER()
{
    Statics& statics = Statics::Instance();
    ServerModel& model = ServerModel::Instance();
    ServerRequestManager::Instance().Initialize(statics, model);
    co_await LoginToGameServiceServer();
    HeartSimulator::Instance().Stop();
    HeartSimulator::Instance().Start();
    if (!statics.locale.IsLatestVersion())
        co_await LoadLocaleFromRemote(statics.locale.GetUrl());
    SessionObserver::Init();
    LocalDataManager::Instance().Init(model.user_id());
    statics.KeepEnabled(LocalDataManager::Instance().GetLanguage());
    model.DeleteCacheFile();
    model.device_id_updated = false;
}

Routine TitleSceneMain::LoginToGameServiceServer()
{
    Log::Info("[GSSERVER] Login GameService Server...");
    WaitForSignal isLoggedIn;
    Server::init(_cachedStaticsVersions, false)
        .Send({this, [&](bool inIsSuccess) {
                   const ServerModel& model = ServerModel::Instance();
                   if (inIsSuccess && !model.user_info->device_id.empty())
                       return isLoggedIn.Signal();
                   const std::string text = ProjectExtensions::Locale("E_LOG_IN_FAILED");
                   SimplePopup::Alert(Text::Format(text, model.latestErrorCode()),
                                      Callback<>::Free(AppManager::Quit), {.isLoadingLayer = true});
               }});
    co_await isLoggedIn.Wait();
}

// What can't be had changes nothing: the texts of the last time, or of the package, stay.
Routine TitleSceneMain::LoadLocaleFromRemote(std::string inUrl)
{
    Log::Info(Text::Format("[LOCALE] Downloading {0}", inUrl));
    const auto download = HttpRequest::Get(inUrl);
    co_await download;
    if (download.Error().empty())
        LocaleUrl::SetLocale(inUrl, download.Body());
}

// While the server is closed, the player stays here with the message that says so.
Routine TitleSceneMain::PROC_INIT_CONTROLLERS()
{
    if (MaintenanceController().CheckMaintenance())
        co_await Until([] { return false; });
    MrvSingletonManager::Get<SessionManager>();
}

// ---- What the server has missed

Routine TitleSceneMain::PROC_UPDATE_INGAME_CACHED_DATA()
{
    InGameDataManager& kept = InGameDataManager::It();
    const int cleared = ResourceName::GetReverseStageID(kept.GetCashedClearInfoStageId());
    if (kept.HasCachedClearInfo() && cleared < ServerModel::Instance().currentStage())
        kept.RemoveClearInfoCache();
    const bool hasClear = kept.HasCachedClearInfo();
    const bool hasHearts = InfinityHeartChecker::IsPlaying() || HeartSimulator::Instance().IsFull();
    WaitForSignal isSent;
    StageClearReport::Send(hasHearts, "E_NETWORK_ERROR", {this, [&](bool inIsKnown) {
                                                              kept.StageClearInfoUpdated =
                                                                  hasClear && inIsKnown;
                                                              isSent.Signal();
                                                          }});
    co_await isSent.Wait();
}

// ---- And on

// A start that takes no time still lets the logos, and then the title, be seen.
Routine TitleSceneMain::PROC_GOTO_LOBBY()
{
    co_await Until([] { return !Scenes::FindComponent<LogoController>(); });
    co_await Seconds{1};
    const ServerModel& model = ServerModel::Instance();
    const bool isNew = model.mission_stat_set.empty() && model.currentStage() <= 1;
    LoadingManager::Instance().LoadScene(isNew ? ResourceName::SCENE_INTRO : ResourceName::SCENE_WORLDMAP,
                                         ELoadingType::CENTER_TRANSITION);
}
