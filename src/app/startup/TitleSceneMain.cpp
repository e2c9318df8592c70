#include "app/startup/TitleSceneMain.h"
#include "app/popups/small/IndicatorUI.h"
#include "app/scenes/AppManager.h"
#include "app/scenes/LoadingManager.h"
#include "app/services/AnalyticsManager.h"
#include "app/services/AppLogCollector.h"
#include "app/startup/StartUp.h"
#include "app/startup/Waits.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "ui/GaugeBar.h"
#include "ui/sound/SoundManager.h"

COMPONENT(TitleSceneMain);

namespace {
bool IsFirstPass()
{
    return !TitleSceneMain::IsInitialized;
}
} // namespace

#define STEP(name, ...)                                                                                      \
    {                                                                                                        \
#name, &TitleSceneMain::name, __VA_ARGS__                                                            \
    }
const TitleSceneMain::Step TitleSceneMain::STEPS[] = {
    STEP(PROC_INIT_PLUGINS, IsFirstPass),
    STEP(PROC_INIT_SYSTEM, IsFirstPass),
    // The first step finds the referrer, but this condition is asked before it runs. So only a pass that
    // follows a broken one sends the referrer.
    STEP(PROC_SEND_INSTALL_REFERER, [] { return IsFirstPass() && !AppManager::installReferrer.empty(); }),
    STEP(PROC_REQUEST_PERMISSION),
    STEP(PROC_POLICY_AGREEMENT),
    STEP(PROC_CHECK_NOTIFICATION_POLICY),
    STEP(PROC_INIT_LOCAL_DATA),
    STEP(WAIT_FOR_ONLINE),
    STEP(PROC_LOGIN_SNS),
    STEP(PROC_LOGIN_GAMESERVER),
    STEP(PROC_WATERMARK, [] { return !MrvBuildSettings::IsService(); }),
    STEP(PROC_UPDATE_INAPP_PRODUCTS),
    STEP(PROC_INIT_CONTROLLERS),
    STEP(PROC_UPDATE_SNS),
    STEP(TryToPullDataFromGameServiceServer1),
    STEP(TryToPullDataFromGameServiceServer2),
    STEP(PROC_SEND_PUSH_TOKEN),
    STEP(PROC_UPDATE_GAMEDATA),
    STEP(PROC_UPDATE_INGAME_CACHED_DATA),
    STEP(PROC_DOWNLOAD_ASSETBUNDLES),
    STEP(PROC_PRELOAD),
    STEP(PROC_GOTO_LOBBY),
};
#undef STEP

void TitleSceneMain::Fields(FieldList& f)
{
    f("_loginSNSButton", _loginSNSButton)("_guestLoginSNSButton", _guestLoginSNSButton);
    f("_loadingBar", _loadingBar)("_userId", _userId)("_veltris", _veltris)("_worded", _worded)("_bgm", _bgm);
}

void TitleSceneMain::Methods(MethodList& m)
{
    m("OnLoginButton", &TitleSceneMain::OnLoginButton)("OnLoginGuestButton",
                                                       &TitleSceneMain::OnLoginGuestButton);
}

void TitleSceneMain::OnCreate()
{
    InitLogger();
    ShowSnsLoginButton(false);
}

// The service build reports only when the server has said so.
void TitleSceneMain::InitLogger()
{
    if (IsInitialized)
        return;
    AppLogCollector::Instance().Initialize(true, true, true, false, false);
    if (!MrvBuildSettings::IsService())
        AppLogCollector::Instance().EnableRemoteReport(true);
}

void TitleSceneMain::OnStart()
{
    UpdateLoadingInfo(0, 0, "Starting");
    LoadingManager::Initialize();
    StartRoutine(Co_initialize());
    IndicatorUI::CreateInstance();
}

Routine TitleSceneMain::Co_initialize()
{
    LoadingManager& overlay = LoadingManager::Instance();
    Answer isSeen;
    overlay.Hiding(isSeen.Yes());
    co_await isSeen;
    if (IsFirstPass()) {
        AnalyticsManager::AppLaunch();
        co_await NextFrame{};
    }
    _cachedStaticsVersions = StartUp::LoadLocalTables();
    for (const auto& label : _worded)
        label->SetActive(true);
    if (SoundManager::Instance().IsBGMOn())
        _bgm->Play();

    std::vector<Step> steps;
    std::ranges::copy_if(STEPS, std::back_inserter(steps),
                         [](const Step& inStep) { return !inStep.isNeeded || inStep.isNeeded(); });
    for (size_t i = 0; i < steps.size(); ++i) {
        // Somebody has led back to the title: this pass is over, and doesn't count.
        if (overlay.IsShowing())
            co_return;
        _stepName = steps[i].name;
        UpdateLoadingInfo(i + 1, steps.size(), ProjectExtensions::Locale(_stepName));
        // By a name of its own: else the sanitised build takes it for uninitialised.
        const auto run = steps[i].run;
        co_await (this->*run)();
    }
    IsInitialized = true;
}

void TitleSceneMain::UpdateLoadingInfo(size_t inStep, size_t inMaxSteps, std::string inMessage)
{
    const bool isCounted = inStep != 0 && inMaxSteps != 0;
    if (isCounted)
        inMessage = Text::Format("{0} <color=#FFFFFF>({1}/{2})</color>", inMessage, inStep, inMaxSteps);
    _loadingBar->SetGauge(isCounted ? float(inStep) / float(inMaxSteps) : 0, isCounted, inMessage);
    Log::Info(inMessage);
}

void TitleSceneMain::ShowSnsLoginButton(bool inShow)
{
    _loginSNSButton->sceneObject().SetActive(inShow);
    _guestLoginSNSButton->sceneObject().SetActive(inShow);
    _loadingBar->sceneObject().SetActive(!inShow);
}
