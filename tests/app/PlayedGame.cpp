#include "PlayedGame.h"
#include "app/controllers/AppControllers.h"
#include "app/scenes/AppManager.h"
#include "app/scenes/IntroManager.h"
#include "app/startup/TitleObjects.h"
#include "app/startup/TitleSceneMain.h"
#include "crosspromo/CrossPromoReceiver.h"
#include "crosspromo/Request.h"
#include "engine/files/Package.h"
#include "engine/files/Preferences.h"
#include "foundation/helpers/TimeUtil.h"
#include "foundation/lifetimes/MrvSingletonManager.h"
#include "foundation/native/MorvaneNativeExtension.h"
#include "foundation/native/MrvFcmInit.h"
#include "foundation/settings/MrvAttributionConfiguration.h"
#include "payment/store/PaymentNativeExtension.h"
#include "standin/store/TestStorePlugin.h"
#include "story/panels/PictureUI.h"
#include "story/talk/DialoguePopup.h"
#include "worldmap/camera/WorldTouchController.h"
#include "worldmap/hud/WorldMapUI.h"
#include "worldmap/town/WorldMapManager.h"

namespace {
/// Live events that somebody has added for some days: the tests know only those that always run.
bool IsAdded(const Json& inRow)
{
    // "{sunday}" sorts behind all dates.
    return inRow[inRow.Has("end_date") ? "end_date" : "ui_out"].Text() < "2099";
}
} // namespace

PlayedGame::PlayedGame()
{
    for (const std::string table : {"events", "permanent_event"}) {
        Json::ItemList rows = Json::Parse(*Package::Read("tables/" + table, ".json")).Items();
        std::erase_if(rows, IsAdded);
        host.Server().SetTable(table, Json::ArrayOf(rows).ToText());
    }
    // Live events rest at midnight: no test is to come upon it by chance.
    const TimeSpan time = (DateTime::UtcNow() + TimeUtil::TIME_ZONE_OFFSET).TimeOfDay();
    if (time < 5min || time > 24h - 5min)
        host.Server().SkipTime(600);
    if (!Screen::IsDrawing())
        Screen::Open({.window = Screen::Options::HIDDEN});
    Clock::FixDelta(1 / 60.0f);
    ApiSpec::Instance().ServerUrl() = host.Address() + "/";
    ProvideAppServices();
    // Nor upon the hour at which the game begins anew: that has just passed.
    Services.SystemValue = [inTables = Services.SystemValue](std::string_view inKey) {
        return inKey == "client_reboot_time" ? DateTime::Now().ToText("HH:mm:ss") : inTables(inKey);
    };
    BeginProcess();
    Show(1136, 640);
}

PlayedGame::~PlayedGame()
{
    // Whoever still waits for the server has left the spinner on.
    Services.ShowLoading(false);
    LoadingManager::Instance().sceneObject().DestroyNow();
    PopupManager::Instance().Clear();
    InGameManagerHandler::Clear(false);
    HeartSimulator::Instance().Stop();
    Scenes::Unload(Scenes::ActiveName());
    FrameLoop::Step();
    if (WorldMapManager::Instance)
        WorldMapManager::Instance->sceneObject().DestroyNow();
    ServerRequestManager::Instance().sceneObject().DestroyNow();
    EndProcess();
    ServerModel::Instance().Clear();
    Clock::FixDelta(0);
}

void PlayedGame::BeginProcess()
{
    TestStorePlugin::Install();
    TitleSceneMain::IsInitialized = false;
    TitleSceneLoader::HasShownLogos = true;
    AppManager::installReferrer = AppManager::appParam = "";
    // The promotion server is away, unless a test brings one: a game on this machine may have the usual port.
    CrossPromotion::Server::Settings::Instance().Host(CrossPromoReceiver::deploy()) = "127.0.0.1:1";
}

void PlayedGame::EndProcess()
{
    AppControllers::Instance().Clear();
    MrvSingletonManager::RemoveAll();
    MorvaneNativeExtension::plugin = nullptr;
    PaymentNativeExtension::plugin = nullptr;
    MrvFcm::MorvaneFcmExtension::plugin = nullptr;
    AttributionService::Current = nullptr;
}

void PlayedGame::OpenTitle(bool inHasAgreed)
{
    for (const char* agreement : {"MRV.RequestPermission", "MRV.PolicyAgreement"})
        Preferences::Set(agreement, int(inHasAgreed));
    LoadingManager::Instance().LoadScene(ResourceName::SCENE_TITLE, ELoadingType::CENTER_TRANSITION);
}

void PlayedGame::PassTitle(bool inIsGuest)
{
    const ServerModel& model = ServerModel::Instance();
    const auto isInTown = [] { return Scenes::ActiveName() == ResourceName::SCENE_WORLDMAP; };
    if (isInTown())
        RunUntil([&] { return !isInTown(); });
    bool isReady = false;
    RunUntil([&] {
        HurryThroughTitle(inIsGuest);
        // A new player's first stage would start by itself.
        if (model.currentStage() == 1 && !std::exchange(isReady, true))
            MakeReady();
        return isInTown() && !LoadingManager::Instance().IsShowing();
    });
    SettleIn();
}

// The last of an arrival comes a second after the town is the player's.
void PlayedGame::SettleIn()
{
    int quietFrames = 0;
    RunUntil([&] {
        if (const auto popup = PopupManager::Instance().topPopup())
            popup->OnAndroidBackbutton();
        if (const auto picture = Scenes::FindComponent<PictureUI>())
            picture->OnClick();
        quietFrames = HasTheTown() && PopupManager::Instance().hasNoPopup() ? quietFrames + 1 : 0;
        return quietFrames > 70;
    });
}

void PlayedGame::MakeReady()
{
    Server::batch({Server::stage_attr_set(1, Json().Set("cash", "0").Set("star_cnt", "1")),
                   Server::stage_info_set(FIRST_STAGE, 1, false),
                   Server::mission_clear("AREA01_ARRIVAL,AREA01_ABORTWORK_BROKENWOOD", false)})
        .Send();
}

bool PlayedGame::HasTheTown()
{
    const auto town = WorldMapManager::Instance;
    return town && town->sceneObject().IsActive() && !Services.IsLoading() &&
           town->worldMapUI().isBottomUIShowing() && WorldTouchController::Instance()->TouchEnable();
}

void PlayedGame::LeaveTalk()
{
    if (const auto talk = PopupManager::Instance().GetPopup<DialoguePopup>())
        talk->OnAndroidBackbutton();
}

void PlayedGame::HurryThroughTitle(bool inIsGuest)
{
    LeaveTalk();
    if (Scenes::ActiveName() == ResourceName::SCENE_INTRO && !LoadingManager::Instance().IsShowing())
        return Scenes::FindComponent<IntroManager>()->OnNextScene();
    if (Scenes::ActiveName() != ResourceName::SCENE_TITLE)
        return;
    const auto title = Scenes::FindComponent<TitleSceneMain>();
    if (title && title->sceneObject().Find("_loginSNSButton")->IsActive())
        inIsGuest ? title->LoginAsGuest() : title->OnLoginButton();
}
